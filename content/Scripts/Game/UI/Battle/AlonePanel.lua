-- The player's panel in a battle without a rival: moves as a number, and the progress towards the stars.
local Kinds = require("Game/Battle/Kinds")
local Meter = require("Game/UI/Battle/StarMeter")
local Panel = require("Game/UI/Battle/PlayerPanel")

-- For today's best score, once this battle has set it.
local GOLD = CS.Orrin.Color.Parse("#ffd94a")

-- Nothing has to make way for the figure.
local Alone = Panel.extend { ways = {} }

function Alone:Init(player)
    self.way = Meter.new(self.meter, Kinds.Stars())
    self:ShowBest(require("Game/Battle/SoloBest").Of())
    -- In the first battle of the day, it would only repeat the score.
    self.best.Object:SetActive(self.bestPoints > 0)
    Panel.Init(self, player)
end

function Alone:ShowBest(points)
    self.bestPoints = points
    self.best.Text = CS.Vellaro.Tools.TansyTools.Instance:GetLocalizedString("solo.best"):gsub("{0}", tostring(points))
end

function Alone:SetScore(score)
    Panel.SetScore(self, score)
    self.way:Show(score)
    if score > self.bestPoints then
        self:ShowBest(score)
        self.best.Color = GOLD
    end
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
