-- Which perks go into the next battle.
local Choice = require("Game/Lobby/Choice")

local PerksWindow = require("Game/UI/Base/Window").extend()

function PerksWindow:Fill()
    self:Press("ok", self.Close)
    self.own = {}
    for _, perk in ipairs(require("Game/Config/prop_config")) do
        if Choice.PerkCount(perk.id) > 0 then
            self.own[#self.own + 1] = perk
        end
    end
    self:ShowPerks()
end

function PerksWindow:ShowPerks()
    local chosen = {}
    for _, id in ipairs(Choice.Perks()) do
        chosen[id] = true
    end
    self:List("rows", self.own, function(row, perk)
        row:Picture("icon", perk.icon)
        row:Text("name", self.Say("item." .. perk.id))
        row:Text("about", self.Say("item.info.guide" .. perk.id))
        row:Text("count", Choice.IsFree(perk.id) and "" or "×" .. Choice.PerkCount(perk.id))
        row:Show("chosen", chosen[perk.id])
        row:Press(nil, function()
            Choice.TogglePerk(perk.id)
            self:ShowPerks()
        end)
    end)
end

return PerksWindow
