-- Bundles side by side, each with its own price: those that the lobby offers by itself, and the coin sale.
local Events = require("Game/Lobby/Events")
local Gift = require("Game/UI/Offers/Gift")
local Goods = require("Game/UI/Base/Goods")
local IAPTools = require("Game/Managers/IAPTools")
local OwnOffers = require("Game/Lobby/OwnOffers")
local Match3 = CS.Vellaro.Match3
local Configs = Match3.Managers.ConfigResourceLoader.Instance
local Kinds, Views = Match3.Datas.CommodityType, Match3.Views

-- The names of the two bundles in the window that has just these.
local SIZES = { "small", "big" }

-- The title of each window, and what its goods count as.
local kinds = {
    DoubleView = { words = "offer.910012", kind = Kinds.DoubleGift },
    LocalSelect = { words = "offer.910014", kind = Kinds.BannerSelect },
    SuperSale = { words = "offer.sale" },
}

local Bundles = require("Game/UI/Base/Window").extend()

function Bundles:Fill()
    self.about, self.offer = kinds[self.popName], OwnOffers.Get(self.popName)
    if self.offer:IsOver() then
        return self:Close()
    end
    self:Text("window/ribbon/title", self.Say(self.about.words))
    self:Countdown("window/time", self.offer.ends(), function() self:Leave() end)
    if self.popName == "SuperSale" then
        Events.Seen(Events.SALE)
    end
    IAPTools.ShowPurse(self, "window/purse")
    IAPTools.OnPrices(self, function() self:ShowBundles() end)
    self:Listen("OnSoldElsewhere", function()
        if not self.isBuying then
            self:Go()
        end
    end)
end

function Bundles:IsSold(place)
    return place == self.taken or self.offer:IsSold(place)
end

function Bundles:ShowBundles()
    self:List("window/bundles", self.offer.goods, function(box, id, place)
        local gift = Gift.Own(id, 0, 0).gift
        local goods = {}
        for _, thing in pairs(gift.rewardList) do
            goods[#goods + 1] = thing
        end
        box:List("goods", goods, function(cell, thing)
            local isCard = Configs:GetCardConfig(thing.id) ~= nil
            cell:Show("card", isCard)
            cell:Show("item", not isCard)
            cell:At(isCard and "card" or "item"):GetComponent(isCard and Views.UIGiftCardView or Views.UIGiftCommon):Init(thing, "x", nil)
        end)
        box:Text("price", IAPTools.Price(gift.productId))
        box:Show("price", not self:IsSold(place))
        box:Show("taken", self:IsSold(place))
        box:Allow("price", not self.isBuying)
        box:Press("price", function() self:Buy(gift, place) end)
        if self.view then
            self:Name(SIZES[place], box, gift, place)
        end
    end)
end

-- Other scripts find the bundles by their size.
function Bundles:Name(size, box, gift, place)
    local view, price = self.view, box:At("price")
    view["ui_" .. size .. "Panel"] = box.gameObject.Transform
    view["_" .. size .. "Buy"] = price:GetComponent(CS.Orrin.Button)
    view["_" .. size .. "Price"] = price:GetComponentInChildren(CS.Orrin.Label, true)
    view.GoodId[place - 1], view.ProductID[place - 1] = gift.id, gift.productId
end

function Bundles:Buy(gift, place)
    self.isBuying = true
    self:ShowBundles()
    IAPTools.Buy({ id = gift.id, product = gift.productId }, self.popName, function(reply)
        self.taken = place
        self.offer:Sell(place)
        if self.gameObject:IsValid() then
            self:ShowBundles()
        end
        Goods.Give(reply, self.about.kind or Kinds.Shop, self:At("window/bundles"), function() self:Go() end, function() self:Go() end)
    end, function() self:Go() end, self.about.kind)
end

-- The goods have arrived, or nothing was bought.
function Bundles:Go()
    if self.gameObject:IsNull() then
        return
    end
    self.isBuying = false
    if self.offer:IsOver() then
        self:Close()
    else
        self:ShowBundles()
    end
end

-- Paid goods must arrive before the window closes.
function Bundles:MayClose()
    return not self.isBuying
end

return Bundles
