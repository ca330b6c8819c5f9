-- What the lobby does about purchases with money: it opens the store, sells, and hands out what earlier purchases still bring.
local Match3 = CS.Vellaro.Match3
local SignalBus = Match3.SignalBus
local Store = CS.Vellaro.Tools.VLIAPManager.Instance
local Configs = Match3.Managers.ConfigResourceLoader.Instance
local Dictionary = CS.System.Collections.Generic.Dictionary(CS.System.String, CS.System.Object)

local IAPTools = { listeners = {} }

function IAPTools.GetInstance()
    return IAPTools
end

-- Twice, for the first connection of a run recovers nothing.
function IAPTools.Open()
    if not IAPTools.isOpen then
        IAPTools.isOpen = true
        local products = {}
        for _, price in ipairs(Configs.PriceConfig) do
            products[#products + 1] = ('{"id":"%s"}'):format(price.productId)
        end
        Store:Init('{"products":[' .. table.concat(products, ",") .. "]}")
        Store:InitPurchasing()
    end
    SignalBus.OnRecoverPurchase = IAPTools.HandOut
    IAPTools.HandOut()
end

-- `goods` is a row of goods_config with a product, `place` names where it is sold. `done` gets what the server gave, `failed` runs
-- when nothing was bought; one of them, once.
function IAPTools.Buy(goods, place, done, failed, kind)
    local asked = Dictionary()
    asked:Add("productId", goods.product)
    asked:Add("goodsId", goods.id)
    asked:Add("purchase_source", place)
    if kind then
        asked:Add("giftType", kind)
    end
    Store:Purchase(asked, function(reply) done(reply) end, failed or function() end)
end

function IAPTools.Price(product)
    return Store:GetLocalizedPrice(product)
end

-- Of today's play money.
function IAPTools.Purse()
    return Store.Till.Purse
end

-- Views that show prices: each function runs now and whenever the store tells its prices anew.
function IAPTools.OnPrices(show)
    IAPTools.listeners[#IAPTools.listeners + 1] = show
    show()
end

function IAPTools:RefreshAllPrices()
    if not self.hasRecovered then
        self.hasRecovered = true
        Store:InitPurchasing()
    end
    for i = #self.listeners, 1, -1 do
        if self.listeners[i]() == false then
            table.remove(self.listeners, i)
        end
    end
end

-- Goods that no window waits for any more, shown one after the other.
function IAPTools.HandOut()
    local results = Store.RecoverResults
    if results.Count == 0 then
        return
    end
    local reply = results[0]
    results:RemoveAt(0)
    -- Its offer may still stand at the side.
    require("Game/Common/LuaGiftManager").GetInstance():Load(function() end)
    local from = Match3.MainPageController.Instance.HomePagePresenter
    require("Game/UI/Base/Goods").Give(reply, Match3.Datas.CommodityType.RecoverPurchase, from, IAPTools.HandOut, IAPTools.HandOut)
end

return IAPTools
