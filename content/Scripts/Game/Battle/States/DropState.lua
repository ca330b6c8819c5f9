-- Closes the gaps. A refill while a cell is locked would leave a permanent hole, so it waits until the last explosion is
-- over; another "Finish" in the meantime only makes it start over.
local Battle = require("Game/Battle/Battle")
local BoardCare = CS.Vellaro.Match3.Utilities.BoardCare
local Drop = require("Game/Battle/States/BaseState").extend()

function Drop:Run()
    local level, cells = self.level, self.cells
    self:HurryForSkill()
    -- A skill may report its end twice in the same step.
    coroutine.yield(1)
    self:WaitUntil(function() return cells.IsCheckingSpecial and not BoardCare.HasLockedCell(level) end)
    if not require("Game/Battle/Modes/TurnModes").Refill(self) then
        cells:OpenDropAndCreate(false)
    end
    repeat
        self:WaitUntil(function() return not cells:IsDropping() end)
        -- True when an element refills the board itself.
        local needsDrop = Battle.Raise("OnDropEnd", false)
        if needsDrop then
            -- Chests that open one after another don't count as being stuck, and the computer's open faster and faster.
            self.silence = 0
            self:HurryForSkill()
            coroutine.yield(1)
        end
    until not needsDrop
    self:Send("Next")
end

return Drop
