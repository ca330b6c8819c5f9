-- The board has settled. A skill with more to do comes first: what hears of the settled board arms the skill's next part, which
-- is meant for the next move, however often the board settles before.
local Battle = require("Game/Battle/Battle")
local Matches = require("Game/Battle/Matches")
local MatchModes = require("Game/Battle/Modes/MatchModes")
local Perks = CS.Vellaro.Match3.Managers.ConfigStateManager.Instance
local Record = CS.Vellaro.Match3.Utilities.BattleRecord
local DropNone = require("Game/Battle/States/BaseState").extend()

function DropNone:Run()
    Matches.chain, MatchModes.waves = 0, 0
    if Battle.isMoveOpen and Battle.Signals.OnContinueSkill ~= nil then
        return self:Send("ContinueSkill")
    end
    Battle.isMoveOpen = false
    require("Game/Battle/Covers").GatherDust(self.level)
    -- What burst skulls leave behind turns there until the board is at rest.
    self.level:ClearSkullGos()
    Battle.Raise("OnDropNoneStateDone")
    -- What a perk set in motion has come to rest: from here on the board changes by moves again.
    if not Battle.IsActing(self.agent) then
        Perks:FinishPerks()
    end
    Record.NoteSettled(self.level)
    self:Send("Next")
end

return DropNone
