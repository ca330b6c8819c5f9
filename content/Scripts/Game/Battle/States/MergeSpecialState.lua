-- Two special pieces become one and go off together.
local Battle = require("Game/Battle/Battle")
local Guests = require("Game/Battle/Modes/Guests")
local Merge = require("Game/Battle/States/BaseState").extend { pace = 1 }

function Merge:Run()
    Battle.Raise("OnPauseTime")
    self.level.SwapMatchCombos:Clear()
    Battle.AcceptMove(self.agent, self.level.SwapMatchCombos)
    if not Guests.Merge(self) then
        self:WaitFor(function(done) self.cells:MergeItems(nil, done, nil) end)
    end
    self:Send("Drop")
end

return Merge
