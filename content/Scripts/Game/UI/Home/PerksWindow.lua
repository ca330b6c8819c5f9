-- Which perks go into the next battle.
local Lobby = require("Game/Lobby/Lobby")
local Choice = require("Game/Lobby/Choice")
local Orrin = CS.Orrin
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local PerksWindow = {}
PerksWindow.__index = PerksWindow

function PerksWindow.new()
    return setmetatable({ marks = {} }, PerksWindow)
end

function PerksWindow:Open()
    for _, button in ipairs { self.ok, self.close } do
        button:add_Clicked(function() Lobby.CloseWindow(self) end)
    end
    for _, perk in ipairs(require("Game/Config/prop_config")) do
        if Choice.PerkCount(perk.id) > 0 then
            self:AddRow(perk)
        end
    end
    self:ShowChosen()
end

function PerksWindow:AddRow(perk)
    local row = Orrin.Templates.Instantiate(self.row, self.rows.Transform)
    row:SetActive(true)
    Lobby.ShowPicture(row:Find("icon"), perk.icon)
    row:Find("name"):GetComponent(Orrin.Label).Text = Tools:GetLocalizedString("item." .. perk.id)
    row:Find("about"):GetComponent(Orrin.Label).Text = Tools:GetLocalizedString("item.info.guide" .. perk.id)
    row:Find("count"):GetComponent(Orrin.Label).Text = Choice.IsFree(perk.id) and "" or "×" .. Choice.PerkCount(perk.id)
    self.marks[perk.id] = row:Find("chosen")
    row:GetComponent(Orrin.Button):add_Clicked(function()
        Lobby.Play("AL_Normal_Click")
        Choice.TogglePerk(perk.id)
        self:ShowChosen()
    end)
end

function PerksWindow:ShowChosen()
    local chosen = {}
    for _, id in ipairs(Choice.Perks()) do
        chosen[id] = true
    end
    for id, mark in pairs(self.marks) do
        mark:SetActive(chosen[id] == true)
    end
end

return PerksWindow
