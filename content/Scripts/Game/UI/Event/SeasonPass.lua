-- The season's path. Stars of battles lead up, coins buy a step, and the pass opens the other side.
local Goods = require("Game/UI/Base/Goods")
local IAPTools = require("Game/Managers/IAPTools")
local Season = require("Game/Lobby/Season")
local Windows = require("Game/UI/Base/Windows")
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance
local Moments = CS.Vellaro.Tools.Moments

local PASS = { id = 50032, product = "pkg999" .. Match3.Defines.ShopItemId.Suffix }

local SeasonPass = require("Game/UI/Base/Path").extend()

function SeasonPass:Fill()
    self:Press("window/info", function() Windows.Open("SeasonInfoView") end)
    self:Show("window/time", false)
    self:ShowButton(false)
    self:Ask()
    Moments.Tell("season pass")
end

function SeasonPass:Ask()
    Season.Ask(function(season, next)
        if self.gameObject:IsValid() then
            self:ShowSeason(season, next)
        end
    end, function(code) self:Refused("window/main", code) end)
end

function SeasonPass:ShowSeason(season, next)
    local user = season.userInfo
    self.season = season
    self:Text("window/ribbon/title", self.Say("season.name", season.activeInfo.title))
    self:ShowTime(season.activeInfo.endTime, function() self:Close() end)
    self:Show("window/next", next)
    self:ShowProgress(user.seasonPassStar, next and next.need or user.seasonPassStar)
    if next then
        self:Reward("window/next", next.free.id, next.free.count)
    end
    self:Refresh()
    if not user.isVIP then
        self:ShowMain(self.Say("season.buy", IAPTools.Price(PASS.product)), self.BuyPass)
    elseif next then
        self:ShowMain(self.Say("season.step", season.activeInfo.unlockCoins), self.BuyStep)
    else
        self:ShowButton(false)
    end
end

function SeasonPass:Steps()
    return Season.steps
end

function SeasonPass:Collect(step, isPass)
    local param = Match3.Datas.SGetseasonPassPrizesParam()
    param.isVIP, param.aid, param.level = isPass, self.season.activeInfo.id, step.number
    Http:RequestSeasonPassPrize(param, function(reply)
        step[isPass and "pass" or "free"].state = "taken"
        self:Refresh()
        Goods.Give(reply, Match3.Datas.CommodityType.Season_pass, self:At("window/next"))
    end, function(code) self:Refused("window/main", code) end)
end

function SeasonPass:BuyPass()
    self:Allow("window/main", false)
    local function again()
        if self.gameObject:IsValid() then
            self:Allow("window/main", true)
            self:Ask()
        end
    end
    Moments.Tell("season pass wanted")
    IAPTools.Buy(PASS, "season", function(reply)
        Moments.Tell("season pass bought")
        Goods.Give(reply, Match3.Datas.CommodityType.Season_pass, self:At("window/next"), again)
    end, again)
end

function SeasonPass:BuyStep()
    local price = self.season.activeInfo.unlockCoins
    if Http.LoginResult.team.coin < price then
        return Tools:OpenTextTip(self.Say("prop.buy.no.Epic.cn"), nil)
    end
    self:Allow("window/main", false)
    Http:RequestSeasonPassLevel(function(season)
        Match3.SignalBus.OnCoinFromServer(Http.LoginResult.team.coin - price)
        self:Allow("window/main", true)
        self:ShowSeason(season, Season.Read(season))
    end, function(code) self:Refused("window/main", code) end)
end

return SeasonPass
