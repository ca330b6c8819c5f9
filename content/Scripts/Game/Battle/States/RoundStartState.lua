-- Both sides play once in a round.
local Battle = require("Game/Battle/Battle")
local RoundStart = require("Game/Battle/States/BaseState").extend()

function RoundStart:Run()
    Battle.Info.UserInfo.RoundSkillCount = 0
    Battle.Info.OpInfo.RoundSkillCount = 0
    Battle.Raise("OnRoundChange")
    self:BePatient()
    self:WaitFor(function(done) require("Game/Tutorial/Lessons").Greet(self.agent, done) end)
    self:Send("Next")
end

return RoundStart
