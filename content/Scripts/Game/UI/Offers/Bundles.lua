-- Bundles side by side, each with its own price: those that the lobby offers by itself, and the coin sale.
local Events = require("Game/Lobby/Events")
local Gift = require("Game/UI/Offers/Gift")
local Goods = require("Game/UI/Base/Goods")
local IAPTools = require("Game/Managers/IAPTools")
local Match3 = CS.Vellaro.Match3
local Configs = Match3.Managers.ConfigResourceLoader.Instance
local Preferences = CS.Orrin.Preferences
local Kinds, Views = Match3.Datas.CommodityType, Match3.Views
local CLOSED = Match3.Datas.GiftDefines.GiftState.Close
local Local = Match3.Managers.UserGiftLocalManager.Instance

-- Each bundle of a sale is sold once.
local SOLD = "sale_sold_"

-- `ends` returns nothing when the offer is over already; `over` runs when the last bundle, or the one that could be chosen, is sold.
local kinds = {
    DoubleView = {
        words = "offer.910012", kind = Kinds.DoubleGift, goods = { 50201, 50202 },
        ends = function() return Local:GetDBEndTime() end,
        sold = function(place) return Local:GetDBBuyState(place == 1 and "small" or "big") == 1 end,
        note = function(place) Local:SetDBBuyState(place == 1 and "small" or "big", 1) end,
        over = function()
            Local:SetDBEndTime(0)
            Local:SetDoubleGiftState(CLOSED)
        end,
    },
    LocalSelect = {
        words = "offer.910014", kind = Kinds.BannerSelect, goods = { 50203, 50204, 50205 }, isChoice = true,
        ends = function() return Local:GetLcSelectEndTime() end,
        over = function()
            Local:SetLcSelectEndTime(0)
            Local:SetLcSelectGiftState(CLOSED)
        end,
    },
    SuperSale = {
        words = "offer.sale", goods = require("Game/Lobby/Wares").sale,
        ends = function()
            local sale = Events.Get(Events.SALE)
            return sale and sale.endTime
        end,
        sold = function(place, ends) return Preferences.GetString(SOLD .. place) == tostring(ends) end,
        note = function(place, ends) Preferences.SetString(SOLD .. place, tostring(ends)) end,
    },
}

local Bundles = require("Game/UI/Base/Window").extend()

-- What the first bundle costs that has not been sold.
function Bundles.Price(name)
    local about = kinds[name]
    for place, id in ipairs(about.goods) do
        if not (about.sold and about.sold(place)) then
            return IAPTools.Price(Gift.Own(id).gift.productId)
        end
    end
    return ""
end

function Bundles:Fill()
    self.about, self.sold = kinds[self.popName], {}
    self.ends = self.about.ends()
    if not self.ends then
        return self:Close()
    end
    self:Text("window/ribbon/title", self.Say(self.about.words))
    self:Countdown("window/time", self.ends, function()
        self.isOver = true
        self:Leave()
    end)
    if self.popName == "SuperSale" then
        Events.Seen(Events.SALE)
    end
    self:ShowBundles()
    IAPTools.ShowPurse(self, "window/purse")
end

function Bundles:IsSold(place)
    return self.sold[place] or self.about.sold and self.about.sold(place, self.ends)
end

function Bundles:ShowBundles()
    self:List("window/bundles", self.about.goods, function(box, id, place)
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
    end)
end

function Bundles:Buy(gift, place)
    self.isBuying = true
    self:ShowBundles()
    IAPTools.Buy({ id = gift.id, product = gift.productId }, self.popName, function(reply)
        self:Bought(place)
        Goods.Give(reply, self.about.kind or Kinds.Shop, self:At("window/bundles"), function() self:Go() end, function() self:Go() end)
    end, function() self:Go() end, self.about.kind)
end

function Bundles:Bought(place)
    local about = self.about
    self.sold[place] = true
    if about.note then
        about.note(place, self.ends)
    end
    local left = 0
    for i in ipairs(about.goods) do
        left = left + (self:IsSold(i) and 0 or 1)
    end
    if about.isChoice or left == 0 then
        self.isOver = true
        if about.over then
            about.over()
        end
    end
end

-- The goods have arrived, or nothing was bought.
function Bundles:Go()
    if self.gameObject:IsNull() then
        return
    end
    self.isBuying = false
    if self.isOver then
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
