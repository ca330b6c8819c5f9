-- The buttons at the sides of the first page, from top to bottom: `left` for events, `right` for offers. Each is shown while
-- its row `opens` in unlock_config is open and `about` returns something, which its window gets. Those of an `event` count down to
-- its end, the others show the text key `words`. `dot`: see Game/Managers/RedBadgeManager.
local Events = require("Game/Lobby/Events")
local Tickets = require("Game/Lobby/Tickets")
local Waiting = require("Game/Lobby/Waiting")

local function event(id, window, picture, row)
    row = row or {}
    row.side, row.window, row.picture, row.opens = row.side or "left", window, picture, row.opens or "events"
    row.dot, row.event = Waiting.ForEvent(id, row.dot), id
    row.about = row.about or function() return Events.Get(id) end
    return row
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
    event(Events.SALE, "SuperSale", "UI/coin.png", { side = "right" }),
    event(Events.DRAW, "LotteryTicket", "Lobby/ticket.png", { about = Tickets.Draw, dot = "draw" }),
}
