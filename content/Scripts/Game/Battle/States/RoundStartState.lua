-- Both sides play once in a round.
local Battle = require("Game/Battle/Battle")
local RoundStart = require("Game/Battle/States/BaseState").extend()

function RoundStart:Run()
    Battle.Info.UserInfo.RoundSkillCount = 0
    Battle.Info.OpInfo.RoundSkillCount = 0
    Battle.Raise("OnRoundChange")
    self:Send("Next")
end

return RoundStart
