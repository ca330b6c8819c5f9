-- A team's settings: crest, description, who may join, and how many trophies they need. Derived windows have `view`,
-- the native form, and send what `Read` returns.
local Team = require("Game/Lobby/Team")
local Windows = require("Game/UI/Base/Windows")
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance

local Form = require("Game/UI/Base/Window").extend()

function Form:Choose(icon, info, kind, cups)
    local view = self.view
    self.steps, self.icon = Team.Steps(), icon
    view._teamType, view._selectCupNumber = kind, 1
    for place, step in ipairs(self.steps) do
        if step <= cups then
            view._selectCupNumber = place
        end
    end
    view._teamDesInput.Text = info
    self:Press("window/crest", function()
        Windows.Open("TeamIcon", nil, function(chosen)
            if chosen and self.gameObject:IsValid() then
                self.icon = chosen
                self:ShowChoice()
            end
        end)
    end)
    for button, step in pairs { less = -1, more = 1 } do
        self:Press("window/kind/" .. button, function()
            view._teamType = Team.OPEN + Team.CLOSED - view._teamType
            self:ShowChoice()
        end)
        self:Press("window/cups/" .. button, function()
            view._selectCupNumber = math.max(1, math.min(#self.steps, view._selectCupNumber + step))
            self:ShowChoice()
        end)
    end
    self:ShowChoice()
end

function Form:ShowChoice()
    local view = self.view
    self:At("window/crest/picture"):GetComponent(CS.Orrin.Image).Sprite = Configs:GetTeamIconImage(self.icon)
    view._teamTypeText.Text = self.Say(view._teamType == Team.OPEN and "team.create.open" or "team.create.close")
    view._teamcupText.Text = tostring(self.steps[view._selectCupNumber])
end

function Form:Read()
    local view = self.view
    return { icon = self.icon, info = view._teamDesInput.Text, open = view._teamType, check = self.steps[view._selectCupNumber] }
end

return Form
