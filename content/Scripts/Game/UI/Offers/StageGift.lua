-- An offer in stages. The window sells them; this script adds the text, the time and the flying goods.
local Gift = require("Game/UI/Offers/Gift")
local Goods = require("Game/UI/Base/Goods")
local IAPTools = require("Game/Managers/IAPTools")

local Gifts = require("Game/Common/LuaGiftManager").GetInstance()
local Vector2 = CS.System.Numerics.Vector2
local RANK = CS.Vellaro.Match3.Datas.GiftDefines.Type.Rank

local WIDTH, HEIGHT, REST, STAGE = 1000, 1640, 300, 442
local FREE, GONE = "0", 4130
local SECONDS_TO_FOLD = 0.6

local StageGift = Gift.extend()

function StageGift:Begin(gift, isPositive)
    gift = gift or Gifts:GetGiftData(RANK)
    Gifts.stages, self.view._stageGiftActivity = gift, gift
    self:Press("shade", function() self.view:Close() end)
    self:Text("window/ribbon/title", Gift.Name(gift.triggerType))
    IAPTools.ShowPurse(self, "window/purse")
    self:Countdown("window/time", gift.endTime, function() self.view:Close() end)
    self:At("window").Transform.Size = Vector2(WIDTH, self:Height())
    self.view:ShowStageGift(isPositive)
    IAPTools.OnPrices(self, function()
        for _, stage in pairs(self.view.PrizeList) do
            stage:ResetItemPrice()
        end
    end)
    self.taken = gift.receiveStage
    -- A stage may also be paid for elsewhere.
    self:Follow(function()
        if self.taken ~= gift.receiveStage then
            self.taken = gift.receiveStage
            self.view:UpdataStage()
            self:Fit()
        end
    end)
    if gift.multiGift.Count == 1 then
        self:Show("window/purse", gift.multiGift[0].productId ~= FREE)
        self:Show(self:At("window/stages/rows").Transform:GetChild(1).Object:Find("name"), false)
    end
end

-- Room for the stages that are left.
function StageGift:Height()
    local gift = self.view._stageGiftActivity
    return math.min(HEIGHT, REST + math.max(1, gift.multiGift.Count - gift.receiveStage) * STAGE)
end

-- The window shrinks while a stage folds away.
function StageGift:Fit()
    local window = self:At("window").Transform
    CS.Orrin.Tween.Value(window.Size.Y, self:Height(), SECONDS_TO_FOLD, function(height) window.Size = Vector2(WIDTH, height) end):BindTo(window.Object)
end

-- The offer may have ended, or the stage was taken elsewhere.
function StageGift:Refuse()
    self:Tell(GONE)
    Gifts:Load(function() end)
end

function StageGift:HandOut(reply)
    self.taken = self.view._stageGiftActivity.receiveStage
    local function done()
        if self.gameObject:IsValid() then
            self.view:FinishFly()
            self:Fit()
        end
    end
    Goods.Give(reply, CS.Vellaro.Match3.Datas.CommodityType.Multi_stage_gift, self:At("window/stages"), done, done)
end

return StageGift
