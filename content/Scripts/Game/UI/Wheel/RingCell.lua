-- A prize in the ring inside a wheel.
local RingCell = require("Game/UI/Base/View").extend()

function RingCell:SetPrize(prize)
    self.view._prizeItem:SetDataAll(prize, nil, 1, true, true, false, nil)
end

return RingCell
