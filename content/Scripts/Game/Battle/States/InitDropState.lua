-- The first pieces fall in.
local Battle = require("Game/Battle/Battle")
local InitDrop = require("Game/Battle/States/BaseState").extend()

function InitDrop:Run()
    self.cells:OpenDropAndCreate(true)
    self.level:InitElementMat()
    self:WaitUntil(function() return not self.cells:IsDropping() end)
    require("Game/Battle/Covers").Lay(self.level)
    -- Covering the whole board fills a step, and so does the start of a turn.
    self:Wait(0)
    Battle.Raise("OnDropNoneStateDone")
    self:Send("Next")
end

return InitDrop
