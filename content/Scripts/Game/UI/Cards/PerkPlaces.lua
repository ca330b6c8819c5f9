-- The two places for perks, wherever they appear. A press opens the window to choose them.
local Choice = require("Game/Lobby/Choice")
local Windows = require("Game/UI/Base/Windows")
local Match3 = CS.Vellaro.Match3

local PerkPlaces = {}

-- `places`: their names in the view. Returns a function that updates them.
function PerkPlaces.In(view, places)
    local function show()
        local perks = Choice.Perks()
        for seat, name in ipairs(places) do
            local place, perk = view:At(name), perks[seat]
            view:Show(place:Find("none"), not perk)
            view:Show(place:Find("icon"), perk)
            if perk then
                local held = Match3.Datas.BaseCommodity()
                held.id, held.count = perk, Choice.PerkCount(perk)
                place:GetComponent(Match3.Views.UIPropSelectButton):SetProp(held)
            else
                view:Show(place:Find("pay"), false)
                view:Show(place:Find("free"), true)
                view:Show(place:Find("count"), false)
            end
        end
    end
    for _, name in ipairs(places) do
        view:Press(name, function() Windows.Open("Perks", nil, show) end)
    end
    show()
    return show
end

return PerkPlaces
