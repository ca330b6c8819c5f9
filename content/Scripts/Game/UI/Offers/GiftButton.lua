-- An offer in the shop, with its name and the price of its next part. It disappears when the offer has ended or is sold.
local Gift = require("Game/UI/Offers/Gift")
local IAPTools = require("Game/Managers/IAPTools")
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local FREE = "0"

local GiftButton = require("Game/UI/Base/View").extend()

function GiftButton:checkInit(gift)
    self.view._selfGiftType = gift.triggerType
    self:Picture("icon", gift.icon)
    self:Text("name", Gift.Name(gift.triggerType))
    self:Press("button", function() require("Game/Common/LuaGiftManager").GetInstance():Open(gift) end)
    IAPTools.OnPrices(self, function() self:ShowNext(gift) end)
    self:EverySecond(function()
        if gift.endTime <= Tools:GetTimeStamp(false) then
            self.view:Close()
        else
            self:ShowNext(gift)
        end
    end)
end

function GiftButton:ShowNext(gift)
    local stages = gift.multiGift
    local next = stages and stages.Count > gift.receiveStage and stages[gift.receiveStage] or gift.gift
    local price = next.productId == FREE and self.Say("win.buy.card.free") or IAPTools.Price(next.productId)
    if price ~= self.price then
        self.price = price
        self:Show("badge", next.productId == FREE)
        self:Text("time", price)
    end
end

return GiftButton
