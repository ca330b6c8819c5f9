-- Two teammates, one score: both sides' points go into the pot above the board.
local Battle = require("Game/Battle/Battle")
local Kinds = require("Game/Battle/Kinds")
local Meter = require("Game/UI/Battle/StarMeter")
local Native = CS.Vellaro.Match3.Presenters.UITeamSoloPresenter
local Tween, Vector3 = CS.Orrin.Tween, CS.System.Numerics.Vector3

local Together = require("ZEPHLua/Utility/Class").extend { points = 0, shown = 0 }

function Together:InitLua()
    self.way = Meter.new(self.meter, Kinds.Stars())
end

function Together:Match3_OnAddScore1()
    self:Add(1)
end

function Together:Match3_OnAddScore(_, score)
    self:Add(score)
end

function Together:Add(points)
    self.points = self.points + points
    local label = self.pot
    Tween.Kill(label)
    Tween.Value(self.shown, self.points, 0.35, function(now)
        self.shown = now
        label.Text = string.format("%d", math.floor(now + 0.5))
    end):SetTarget(label)
    label.Transform.LocalScale = Vector3(1.18, 1.18, 1)
    label.Transform:ScaleTo(Vector3(1, 1, 1), 0.2)
    self.way:Show(self.points)
    Battle.Raise("OnPlayAudioOnce", "VS_score", 1)
end

function Together:ShowMatchOverAni()
    base(Native, "ShowMatchOverAni")(self.view)
end

function Together:ShowBattleResult()
    base(Native, "ShowBattleResult")(self.view)
end

return Together
