-- What a character can wear. The figure tries on whichever look is in the middle.
local Figures = require("Game/UI/Cards/Figures")
local Choice = require("Game/Lobby/Choice")
local Goods = require("Game/UI/Base/Goods")
local Shop = require("Game/Lobby/Shop")
local Match3 = CS.Vellaro.Match3
local Datas = Match3.Datas
local Configs = Match3.Managers.ConfigResourceLoader.Instance
local Http = Match3.Services.HttpService.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local SCALE, COPIES = 1.2, require("Game/Config/CustomData/constant_config").cardsForLook

local Looks = require("Game/UI/Base/Window").extend()

function Looks:Fill(id)
    self.offers = {}
    self.card.CardConfig, self.card.CardCommodity = Configs:GetCardConfig(id), Choice.CardEntry(id)
    self.view:Init()
    self.view._scrollView:OnSelectionChanged(function(place) self:TryOn(self.view.skinList[place]) end)
    self.view:SelectCard(self.card)
    self:Follow(function()
        self.card.CardCommodity = Choice.CardEntry(id)
        self.view:OnCardViewSelectSkin(0)
    end)
    Http:RequestShopInfo(Datas.SRefreshShopData(), function(shop)
        for _, offer in pairs(shop.shopProduct) do
            self.offers[offer.id] = offer.money
        end
        if self.gameObject:IsValid() and self.skin then
            self:Tell()
        end
    end, nil)
end

function Looks:TryOn(skin)
    self.skin = skin
    Figures.Put(self.figure, skin, SCALE)
    self:Tell()
end

-- The third copy of a character brings its other look, which coins can buy too.
function Looks:Tell()
    self:Text("window/about", self.Say("looks.type" .. self.skin.skin_type, self.skin.param1))
    local price, entry = self.offers[self.skin.goods_id], Choice.OwnCard(self.skin.card_id)
    for _, state in ipairs { "locked", "buy" } do
        self:Show("window/state/" .. state .. "/how", not price)
        self:Show("window/state/" .. state .. "/price", price)
        self:Text("window/state/" .. state .. "/how", self.Say("looks.copies", math.min(COPIES, entry and entry.count or 0)))
        self:Text("window/state/" .. state .. "/price", price or "")
        self:Press("window/state/" .. state .. "/price", function() self:Buy(self.skin) end)
    end
end

function Looks:Buy(skin)
    if not Shop.HasCoins(self.offers[skin.goods_id]) then
        return
    end
    local param = Datas.SPurchaseCommodityParam()
    param.id, param.type = skin.goods_id, Datas.CommodityType.Item_gift
    Shop.Confirm(skin.skin_id, self.offers[skin.goods_id], function()
        Http:RequestBuyProduct(param, function(reply)
            Goods.Give(reply, param.type, self:At("window/looks"))
        end, function() Tools:OpenTextTip(self.Say("game.allinfo.fail"), nil) end)
    end)
end

return Looks
