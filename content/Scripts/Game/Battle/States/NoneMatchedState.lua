-- A swap without a match is undone, unless an active skill decides otherwise.
local Battle = require("Game/Battle/Battle")
local NoneMatched = require("Game/Battle/States/BaseState").extend()

function NoneMatched:Run()
    if Battle.Signals.OnContinueSkill ~= nil then
        return self:Send("ContinueSkill")
    end
    -- In free-move mode the swap stays, and costs as much as any move.
    if self.level.IsFreelyMove and self.cells.MovedCell0 ~= nil then
        self.level.SwapMatchCombos:Clear()
        Battle.AcceptMove(self.agent, self.level.SwapMatchCombos)
        self.cells:ResetMovedCells()
        return self:Send("Next")
    end
    -- No error sound if a skill only had the board checked.
    if self.cells.MovedCell0 ~= nil then
        Battle.Raise("OnPlayAudio", "VS_Compress")
    end
    self.cells:RecoverSwapCells()
end

return NoneMatched
