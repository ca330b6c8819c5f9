-- A bundle to buy. Those built on it have `Buy()`, and may change what a part shows.
local Offer = require("Game/UI/Base/Window").extend()

local BIG, SMALL, MOST_BIG = CS.System.Numerics.Vector2(192, 200), CS.System.Numerics.Vector2(150, 150), 4

-- `gift` is the offer as the program keeps it, a GiftData.
function Offer:Fill(gift)
    self.gift = gift
    self:ShowGoods("window/goods", gift.gift.rewardList)
    self:Countdown("window/time", gift.endTime, function() self:Allow("window/price", false) end)
    self:Text("window/price", self:Price())
    self:Press("window/price", self.Buy)
    self:ShowLeft()
end

function Offer:Price()
    return self.gift.gift.showPrice
end

function Offer:ShowLeft()
    local item = self.gift.gift
    local left = item.limit - item.buyTimes
    self:Text("window/left", item.limit > 1 and self.Say("offer.left", left, item.limit) or "")
    self:Allow("window/price", item.limit == 0 or left > 0)
end

-- Up to four things in a row, more in two rows of smaller ones.
function Offer:ShowGoods(where, goods)
    local list = {}
    for _, thing in pairs(goods) do
        list[#list + 1] = thing
    end
    self:At(where):GetComponent(CS.Orrin.GridGroup).CellSize = #list > MOST_BIG and SMALL or BIG
    self:List(where, list, function(cell, thing) cell:Reward(nil, thing.id, thing.count) end)
end

return Offer
