-- Notes what the matches explode and which special pieces they leave, while the pieces are still there.
local Battle = require("Game/Battle/Battle")
local Matches = require("Game/Battle/Matches")
local MatchModes = require("Game/Battle/Modes/MatchModes")
local PreMatch = require("Game/Battle/States/BaseState").extend()

function PreMatch:Run()
    Matches.CountForModes(self.level)
    Matches.Plan(self.level)
    MatchModes.Count(self.level, Battle.plan)
    self:Send("Next")
end

return PreMatch
