-- The ring inside a wheel. A light runs around it, slower and slower, to the prize that the server has drawn.
local Match3 = CS.Vellaro.Match3
local Time, Tools = CS.Orrin.Time, CS.Vellaro.Tools.TansyTools.Instance
local Glow = Match3.Views.SpinRotaryCell.EffType

local ROUNDS, FIRST, LAST, SECONDS_TO_SEE = 4, 0.05, 0.4, 1.1

local StarRing = require("Game/UI/Base/View").extend()

-- `prizes`: from the wheel's row; `lit`: how many of the `most` stars are lit.
function StarRing:Begin(prizes, lit, most)
    self.prizes = {}
    for index, id, count in prizes:gmatch("(%d+),(%d+),(%d+)") do
        local prize = Match3.Datas.SpinReward()
        prize.index, prize.id, prize.count = tonumber(index), tonumber(id), tonumber(count)
        self.view.rewardCellArr[#self.prizes]:SetPrize(prize)
        self.prizes[#self.prizes + 1] = prize
    end
    self.lit.Text = ("%d/%d"):format(lit, most)
end

function StarRing:Run(won, done)
    local place = 1
    for i, prize in ipairs(self.prizes) do
        place = prize.id == won.id and prize.count == won.count and i or place
    end
    self.at, self.steps, self.wait, self.done = 0, ROUNDS * #self.prizes + place, 0, done
end

function StarRing:Update()
    if not self.steps then
        return
    end
    self.wait = self.wait - Time.Delta
    if self.wait > 0 then
        return
    end
    self.at = self.at + 1
    local cell = self.view.rewardCellArr[(self.at - 1) % #self.prizes]
    if self.last then
        self.last:StartRoutine(self.last:HideEffAni())
    end
    self.last = cell
    cell:ShowEff(Glow.turn, true)
    self.Sound("MC_spin_turn")
    self.wait = FIRST + (LAST - FIRST) * (self.at / self.steps) ^ 4
    if self.at == self.steps then
        self.steps = nil
        cell:ShowEff(Glow.all, true)
        self.Sound("MC_spin_turn_stop")
        Tools:DOLateExec(SECONDS_TO_SEE, self.gameObject, self.done)
    end
end

return StarRing
