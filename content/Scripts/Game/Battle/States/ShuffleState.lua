-- Mixes the colours. A board that stays without a move ends the turn instead of being mixed for ever.
local Shuffle = require("Game/Battle/States/BaseState").extend()

local MOST_TRIES = 5

function Shuffle:Run()
    local owner = self.agent.FsmOwner
    local isAgain = self.lastEnd ~= nil and CS.Orrin.Time.Step - self.lastEnd < 5
    self.tries = isAgain and self.tries + 1 or 1
    if self.tries > MOST_TRIES then
        CS.Vellaro.Tools.VLDebug.LogWarning("No shuffle gives this board a move")
        self.level.IsTimeup = true
        return self:Send("Available")
    end
    self:Wait(self.level:ShuffleItems(false, 0))
    self.lastEnd = CS.Orrin.Time.Step
    self:Send("Next")
end

return Shuffle
