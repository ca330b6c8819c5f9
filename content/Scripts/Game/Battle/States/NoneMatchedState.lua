-- A swap without a match goes back, unless a skill that is under way decides about it.
local Battle = require("Game/Battle/Battle")
local NoneMatched = require("Game/Battle/States/BaseState").extend()

function NoneMatched:Run()
    if Battle.Signals.OnContinueSkill ~= nil then
        return self:Send("ContinueSkill")
    end
    -- In the mode of free moves it stays, and costs what a move costs.
    if self.level.IsFreelyMove and self.cells.MovedCell0 ~= nil then
        self.level.SwapMatchCombos:Clear()
        Battle.AcceptMove(self.agent, self.level.SwapMatchCombos)
        self.cells:ResetMovedCells()
        return self:Send("Next")
    end
    -- When a skill only had the board looked at, nobody made a mistake.
    if self.cells.MovedCell0 ~= nil then
        Battle.Raise("OnPlayAudio", "VS_Compress")
    end
    self.cells:RecoverSwapCells()
end

return NoneMatched
