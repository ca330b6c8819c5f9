-- Two special pieces become one and go off together.
local Battle = require("Game/Battle/Battle")
local Merge = require("Game/Battle/States/BaseState").extend()

function Merge:Run()
    Battle.Raise("OnPauseTime")
    self.level.SwapMatchCombos:Clear()
    Battle.AcceptMove(self.agent, self.level.SwapMatchCombos)
    self:WaitFor(function(done) self.cells:MergeItems(nil, done, nil) end)
    self:Send("Drop")
end

return Merge
