-- A swap without a match goes back, unless a skill that is under way decides about it.
local Battle = require("Game/Battle/Battle")
local NoneMatched = require("Game/Battle/States/BaseState").extend()

function NoneMatched:Run()
    if Battle.Signals.OnContinueSkill ~= nil then
        return self:Send("ContinueSkill")
    end
    self.cells:RecoverSwapCells()
end

return NoneMatched
