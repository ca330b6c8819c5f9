-- The board has settled. A skill with more to do comes first: what hears of the settled board arms the skill's next part, which
-- is meant for the next move, however often the board settles before.
local Battle = require("Game/Battle/Battle")
local Matches = require("Game/Battle/Matches")
local Record = CS.Vellaro.Match3.Utilities.BattleRecord
local DropNone = require("Game/Battle/States/BaseState").extend()

function DropNone:Run()
    Matches.chain = 0
    if Battle.isMoveOpen and Battle.Signals.OnContinueSkill ~= nil then
        return self:Send("ContinueSkill")
    end
    Battle.isMoveOpen = false
    Battle.Raise("OnDropNoneStateDone")
    Record.NoteSettled(self.level)
    self:Send("Next")
end

return DropNone
