-- The buttons at the sides of the first page, from top to bottom: events on the `left`, other kinds of battle and the sale
-- on the `right`. `words` is the text key of the name below a button. It's shown while its row `opens` in unlock_config is
-- open and `about` returns something, which is passed to its window. For an `event`, the button counts down to the end.
-- `dot`: see Game/Managers/RedBadgeManager. With a `kind`, it begins such a battle, which the texts
-- `doc` and `more` explain first.
local Events = require("Game/Lobby/Events")
local OwnOffers = require("Game/Lobby/OwnOffers")
local Tickets = require("Game/Lobby/Tickets")
local Waiting = require("Game/Lobby/Waiting")
local BattleType = CS.Vellaro.Match3.Datas.BattleType

local function event(id, window, picture, row)
    row = row or {}
    row.side, row.window, row.picture, row.opens = row.side or "left", window, picture, row.opens or "events"
    row.dot, row.event, row.words = Waiting.ForEvent(id, row.dot), id, "side." .. id
    row.about = row.about or function()
        local event = Events.Get(id)
        return event and not Waiting.IsDone(event) and event
    end
    return row
end

-- The sale, until everything in it is sold.
local function sale()
    return not OwnOffers.Get("SuperSale"):IsOver() and Events.Get(Events.SALE)
end

local function kind(type, picture, words, doc, more)
    return { side = "right", kind = type, picture = picture, opens = "rules", words = words, doc = doc, more = more }
end

return {
    { side = "left", window = "SeasonPass", picture = "UI/star.png", opens = "season", words = "season.short", dot = "season" },
    event(Events.STREAK, "WinStreak", "UI/fire.png"),
    event(Events.STAR_DAYS, "TimeRank", "UI/stars.png"),
    event(Events.CLIMB, "AdvanceRank", "UI/cup.png"),
    event(Events.CUP, "Tournament", "UI/medal-1.png", { opens = "cup" }),
    event(Events.LADDER, "PapaLadder", "UI/flag-blue.png", { opens = "ladder" }),
    event(Events.TOTAL, "GrandTotal", "UI/gift.png"),
    event(Events.OTHER_TOTAL, "GrandTotalDefualt", "UI/gift.png"),
    event(Events.JAR, "RichMan", "Lobby/jar.png", { about = Tickets.Jar, dot = "jar" }),
    kind(BattleType.BoxingMode, "UI/glove.png", "home.ring", "home.ring.doc", "home.ring.more"),
    kind(BattleType.RumbleMode, "UI/energy.png", "home.rumble", "home.rumble.doc", "home.rumble.more"),
    kind(BattleType.SoloMode, "UI/person.png", "home.alone", "home.alone.doc", "home.alone.more"),
    event(Events.SALE, "SuperSale", "UI/coin.png", { side = "right", about = sale }),
    event(Events.DRAW, "LotteryTicket", "Lobby/ticket.png", { about = Tickets.Draw, dot = "draw" }),
}
