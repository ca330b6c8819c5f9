-- The player's panel in a battle without a rival: moves as a number, and the way to the stars.
local Kinds = require("Game/Battle/Kinds")
local Meter = require("Game/UI/Battle/StarMeter")
local Panel = require("Game/UI/Battle/PlayerPanel")

local Alone = Panel.extend()

function Alone:Init(player)
    self.way = Meter.new(self.meter, Kinds.Stars())
    local best = CS.Vellaro.Tools.TansyTools.Instance:GetLocalizedString("solo.best")
    self.best.Text = best:gsub("{0}", tostring(require("Game/Battle/SoloBest").Of()))
    Panel.Init(self, player)
end

function Alone:SetScore(score)
    Panel.SetScore(self, score)
    self.way:Show(score)
end

function Alone:ShowSteps(left)
    self.moves.Text = tostring(left)
end

function Alone:UpdateStepEffect(left)
    self:ShowSteps(left)
    self:Bounce(self.moves.Transform, 1.15)
end

function Alone:GetStepPos()
    return self.moves.Transform.Position
end

function Alone:AddStepViewCanvas() end

function Alone:RemoveStepViewCanvas() end

return Alone
