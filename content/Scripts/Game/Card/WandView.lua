-- All pieces around the chosen one take its colour. An acorn carries it to each of them.
local Match3 = CS.Vellaro.Match3
local ColorType = Match3.ColorType

local REST = 0.2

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
    local times = Match3.Views.ScatterTimes(self._flyBoomDuration, self._flyBoomBackDuration, self._flyBackToCellDuration,
        self._flyBackWaitToCellDuration, self._flyBoomEase, self._flyBoomBackEase, self._flyBackToCellEase)
    local left = #targets
    for i, target in ipairs(targets) do
        local acorn = self:Make(self._flyFXPrefab, cell.Position)
        acorn:GetComponentInChildren(CS.Orrin.SpriteRenderer).Color = self:Shade(colour)
        view:Scatter(acorn, target, i - 1, #targets, times, function()
            view:Hide(acorn)
            view:Burst(self._hitFXPrefab, target)
            self:Recolour(target, colour)
            left = left - 1
        end)
    end
    self:Until(function() return left == 0 end)
    self:Wait(REST)
    view:FinishCard()
end

-- The player's own colour is always blue.
function Wand:Shade(colour)
    for number = 1, 6 do
        if colour == ColorType["Color" .. number] then
            local isSwapped = number < 3 and not Match3.Services.NetService.Instance.IsLeader
            return self["_color" .. (isSwapped and 3 - number or number)]
        end
    end
    return CS.Orrin.Color.White
end

return Wand
