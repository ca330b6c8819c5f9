-- The offer on the page of characters: the character's card, with its price.
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local CardGiftButton = require("Game/UI/Base/View").extend()

function CardGiftButton:ShowGiftButton()
    local view, gift = self.view, self.view.SelectCardGift
    local card = gift.gift.rewardList[0]
    view._cardview:Init(Configs:GetCardConfig(card.id), card.count, false)
    view._cardSelecctGiftDownTimebtText.Text = require("Game/Managers/IAPTools").Price(gift.gift.productId)
    self:Press(view._CardSelectBtn, function() require("Game/Common/LuaGiftManager").GetInstance():Open(gift) end)
    Tools:DOLoopExec(1, self.gameObject, function() view:UpdateState() end)
end

function CardGiftButton:UpdateState()
    if self.view.SelectCardGift.endTime <= Tools:GetTimeStamp(false) then
        CS.Orrin.EngineObject.Destroy(self.gameObject)
    end
end

return CardGiftButton
