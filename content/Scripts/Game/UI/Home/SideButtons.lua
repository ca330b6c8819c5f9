-- Fills the two columns of the first page from Game/UI/Home/Sides.
local Events = require("Game/Lobby/Events")
local Seen = require("Game/Tutorial/Seen")
local Sides = require("Game/UI/Home/Sides")
local Unlock = require("Game/Lobby/Unlock")
local Windows = require("Game/UI/Base/Windows")
local SignalBus = CS.Vellaro.Match3.SignalBus

local SideButtons = {}

local columns = {
    left = { list = "events/view/buttons", fitted = "OnAddActiviityButon" },
    right = { list = "offers/view/buttons", fitted = "OnAddGiftTrigger" },
}

-- Finished events with nothing left to collect come last.
local function those(side, dots)
    local there, over = {}, {}
    for _, row in ipairs(Sides) do
        local about = row.side == side and Unlock.IsOpen(row.opens) and (row.about == nil or row.about())
        if about then
            local isOver = row.event and not Events.IsRunning(about) and not dots:IsLit(row.dot)
            table.insert(isOver and over or there, { row = row, about = about })
        end
    end
    return table.move(over, 1, #over, #there + 1, there)
end

-- Before the first battle of a kind, a dialog explains it.
local function play(page, row)
    if Seen.Has(row.words) then
        return page:Play(row.kind)
    end
    local question = {
        title = page.Say(row.words), picture = row.picture, name = page.Say(row.doc), words = page.Say(row.more),
        yes = page.Say("home.go"), no = page.Say("friend.no"), isFree = true,
    }
    Windows.Open("Ask", question, function(isWanted)
        if isWanted then
            Seen.Add(row.words)
            page:Play(row.kind)
        end
    end)
end

-- `page` is the first page's view. Called again whenever something begins, ends or has been seen.
function SideButtons.Show(page)
    local dots = require("Game/Managers/RedBadgeManager").GetInstance()
    for side, column in pairs(columns) do
        page:List(column.list, those(side, dots), function(button, shown)
            local row, about = shown.row, shown.about
            button:Picture("icon", row.picture)
            dots:Show(button, "badge", row.dot)
            button:Text("word", button.Say(row.words))
            button:Show("time", row.event)
            if row.event then
                Events.ShowTime(button, "time", about)
            end
            button:Press(nil, function()
                if row.kind then
                    return play(page, row)
                end
                if row.event then
                    Events.Seen(row.event)
                end
                Windows.Open(row.window, about)
            end)
        end)
        SignalBus[column.fitted]()
    end
end

return SideButtons
