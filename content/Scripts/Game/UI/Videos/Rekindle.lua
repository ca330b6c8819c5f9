-- The fire has gone out: a video lights it again for some games.
local Goods = require("Game/UI/Base/Goods")
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance
local Videos = Match3.Managers.VLADManager.Instance
local Offer = Match3.Managers.ADTradeManager.Instance
local Tools, Moments = CS.Vellaro.Tools.TansyTools.Instance, CS.Vellaro.Tools.Moments

local PLACE, FIRE = "OnfireRewardView", 2

local Fire = require("Game/UI/Base/Window").extend()

local function asked()
    local param = Match3.Datas.SWatchAdParam()
    param.type = FIRE
    return param
end

function Fire:Fill()
    self:Show("window/said/name", false)
    self:Text("window/said/words", "")
    self:Picture("window/picture", "UI/fire.png")
    self:Show("window/buttons/no", false)
    self:Text("window/buttons/yes", self.Say("ad.reward.button"))
    self:Press("window/buttons/yes", self.OnClickWatchAd)
    self:Countdown("window/time", Offer:GetOnfireTime(), function() self:Close() end)
    Moments.Tell("fire offered")
    Http:GetWatchAdByType(asked(), function(reply)
        if self.gameObject:IsValid() then
            local games = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance:GetIdConfig(reply.items[0].id).param
            self:Text("window/said/words", self.Say("film.fire.doc", games))
        end
    end, nil)
end

function Fire:OnClickWatchAd()
    if not Videos:IsRewardReady(PLACE) then
        return Tools:OpenTip("error.no.video.tittle", "error.no.video.doc", "error.no.video.btn", nil)
    end
    self:Allow("window/buttons/yes", false)
    Moments.Tell("fire wanted")
    Videos:ShowReward(PLACE, PLACE, function() self:SendReward() end, function()
        if self.gameObject:IsValid() and not self.isPaid then
            self:Allow("window/buttons/yes", true)
        end
    end)
end

function Fire:SendReward()
    self.isPaid = true
    Http:GetWatchAdRewardByType(asked(), function(reply)
        Offer:StopOnfireTiming()
        Moments.Tell("fire lit")
        Goods.Give(reply, Match3.Datas.CommodityType.OnfireAd, self:At("window/picture"), function()
            self:Close()
        end)
    end, function()
        self.isPaid = false
        self:Refused("window/buttons/yes")
    end)
end

return Fire
