-- If there is no possible move, the board is shuffled.
local Detect = CS.Vellaro.Match3.Utilities.DetectUtil
local Available = require("Game/Battle/States/BaseState").extend()

function Available:Run()
    self:Send(Detect.DetectAvailableSwaps() and "Available" or "Unavailable")
end

return Available
