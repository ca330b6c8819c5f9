-- The offer on the page of characters: the character's card, with its price.
local IAPTools = require("Game/Managers/IAPTools")
local View = require("Game/UI/Base/View")
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local CardGiftButton = View.extend()

function CardGiftButton:ShowGiftButton()
    local view, gift = self.view, self.view.SelectCardGift
    local card = gift.gift.rewardList[0]
    view._cardview:Init(Configs:GetCardConfig(card.id), card.count, false)
    IAPTools.OnPrices(self, function() view._cardSelecctGiftDownTimebtText.Text = IAPTools.Price(gift.gift.productId) end)
    self:Press(view._CardSelectBtn, function() require("Game/Common/LuaGiftManager").GetInstance():Open(gift) end)
    self:EverySecond(function() view:UpdateState() end)
end

function CardGiftButton:UpdateState()
    if self.view.SelectCardGift.endTime <= Tools:GetTimeStamp(false) then
        CS.Orrin.EngineObject.Destroy(self.gameObject)
    end
end

return CardGiftButton
