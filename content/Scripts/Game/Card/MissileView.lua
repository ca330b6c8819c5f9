-- A huge ball drops onto the chosen piece.
local Util = CS.Vellaro.Match3.Utilities.Match3Util
local Tween, Vector3 = CS.Orrin.Tween, CS.System.Numerics.Vector3

local SMALL, LARGE = 0.4, 1.6

local Missile = require("Game/Card/ScriptCard").extend()

function Missile:Act(cell)
    local view = self.selfBehaviour
    self:Stage("IEShowClickBackSAnim")
    self:Wait(self._backAnimDelay)
    view:HideBackSAnim()
    local square = Util.GetDoubleBombSquare(cell)
    for _, below in ipairs(square) do
        view:Light(below, below.MatchItem ~= nil and below.MatchItem.ColorType or 0, 50)
    end
    local ball = view:Send(self._footballFX, self._role.Transform.Position, cell, self._bombDropDuration, self._ballMoveDownEase, function(landed)
        view:Hide(landed, 0.2)
    end, self._ballFlyMidOffsetY)
    view:Kept(Tween.Value(SMALL, LARGE, self._bombDropDuration, function(size) ball.Transform.LocalScale = Vector3(size, size, 1) end)
        :SetEase(self._ballScaleEase):BindTo(ball))
    view:Kept(ball.Transform:RotateTo(Vector3(0, 0, -self._bombRotateDegree), self._bombDropDuration))
    self:Wait(self._bombDropDuration)
    view:ShakeCamera(self._shakeMultiplier, self._shakeMoveRate)
    view:ShowBlow()
    if not square:Contains(cell) then
        square:Add(cell)
    end
    self:Strike(square)
end

return Missile
