-- The prizes for a place, side by side.
local PlacePrizes = require("Game/UI/Base/View").extend()

function PlacePrizes:Init(prizes)
    local goods = {}
    for _, good in ipairs(prizes) do
        goods[#goods + 1] = good
    end
    self:List("self", goods, function(cell, good) cell:Reward(nil, good.id, good.count) end)
end

return PlacePrizes
