-- Notes what the matches explode and which special pieces they leave, while the pieces still stand.
local Matches = require("Game/Battle/Matches")
local PreMatch = require("Game/Battle/States/BaseState").extend()

function PreMatch:Run()
    Matches.Plan(self.level)
    self:Send("Next")
end

return PreMatch
