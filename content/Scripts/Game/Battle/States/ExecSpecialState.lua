-- Large matches leave special pieces.
local Matches = require("Game/Battle/Matches")
local ExecSpecial = require("Game/Battle/States/BaseState").extend()

function ExecSpecial:Run()
    Matches.CreateSpecials(self.level)
    self:Send("Next")
end

return ExecSpecial
