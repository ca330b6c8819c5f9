-- Fallen pieces may match by themselves.
local Matches = require("Game/Battle/Matches")
local DropCheck = require("Game/Battle/States/BaseState").extend()

function DropCheck:Run()
    self.cells:ResetMovedCells()
    self:Send(Matches.Find(self.level) and "Match" or "Unmatch")
end

return DropCheck
