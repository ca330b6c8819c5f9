-- All pieces around the chosen one take its colour.
local Wand = require("Game/Card/ScriptCard").extend()

function Wand:Act(cell)
    local view, colour = self.selfBehaviour, cell.MatchItem.ColorType
    local targets = {}
    for _, near in ipairs(cell.Arounds) do
        if self.IsUsable(near) and near.MatchItem.ColorType ~= colour then
            targets[#targets + 1] = near
        end
    end
    if #targets == 0 then
        return self:GiveUp()
    end
    self:Stage("IEShowClickBackSAnim")
    self:Wait(self._backShowDelay)
    view:HideBackSAnim()
    self:Wait(self._shootStartDelay)
    view:ShowBlow()
    local seconds = self._flyBoomDuration + self._flyBoomBackDuration
    for _, target in ipairs(targets) do
        view:Mark(self._flyFXPrefab, self._hitFXPrefab, cell.Position, target, seconds, self._flyBoomEase, function()
            self:Recolour(target, colour)
        end)
        self:Wait(self._flyBackWaitToCellDuration)
    end
    self:Wait(seconds + 0.2)
    view:FinishCard()
end

return Wand
