-- One of the things in an offer. A press shows what it is.
local Match3 = CS.Vellaro.Match3
local Configs = Match3.Managers.ConfigResourceLoader.Instance

local GiftItem = require("Game/UI/Base/View").extend()

function GiftItem:Init(item, before, pressed)
    self:Picture("icon", Configs:GetIdConfig(item.id):IconOf(item.count))
    self:Text("count", item.count > 1 and before .. item.count or "")
    self:Press(nil, function()
        Match3.Views.UITipsView.Instance:showClickInfo_rect(self.transform, item.id, item.count)
        if pressed then
            pressed(nil)
        end
    end)
end

function GiftItem:HideClickTipView()
    Match3.Views.UITipsView.Instance.Info:Hide()
end

function GiftItem:SetItemScale(scale)
    self.transform.LocalScale = scale
end

return GiftItem
