-- A member wishes for a card. Others can help, each once; with the fifth help the card is there.
local Goods = require("Game/UI/Base/Goods")
local Match3 = CS.Vellaro.Match3
local Datas, SignalBus = Match3.Datas, Match3.SignalBus
local Configs = Match3.Managers.ConfigResourceLoader.Instance
local Http = Match3.Services.HttpService.Instance
local Preferences = CS.Orrin.Preferences
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local HELPS, COINS, TAKEN = 5, 10, "team_card"

local Wish = require("Game/UI/Base/View").extend()

function Wish:Init(data)
    local view, own = self.view, Http.LoginResult.uid
    view.data = data
    local hasHelped, count = false, data.users.Count
    for i = 0, count - 1 do
        hasHelped = hasHelped or data.users[i] == own
    end
    local isOwn, isFull = data.uid == own, count >= HELPS
    view._nickNameText.Text = isOwn and self.Say("team.wish.own") or data.nickName or ""
    local name = self.Say("card." .. data.cardId)
    self:Text("about", isOwn and name or self.Say("team.wish", name))
    self:Picture("card", Configs:GetCardConfig(data.cardId).icon)
    view.uITeamHelpCountView:ShowHelpImage(count)
    view._HelpButton.Object:SetActive(not isOwn and not isFull and not hasHelped)
    view._btnCollect.Object:SetActive(isOwn and isFull and Preferences.GetString(TAKEN) ~= data.time)
    self:Press("give", self.Give)
    self:Press("collect", self.Collect)
end

function Wish:Give()
    local view, param = self.view, Datas.SGiveForHelpParam()
    param.toId = view.data.uid
    self:Allow("give", false)
    Http:RequestGiveHelp(param, function()
        SignalBus.OnCoinFromServer(Http.LoginResult.team.coin + COINS)
        Tools:OpenTextTip(self.Say("team.thanks", COINS), nil)
        if self.gameObject:IsValid() then
            view.uITeamHelpCountView:BeHelp()
            self:Show("give", false)
        end
    end, function()
        if self.gameObject:IsValid() then
            self:Show("give", false)
        end
    end)
end

function Wish:Collect()
    local param = Datas.SGetRewardDataParam()
    param.type = Datas.CommodityType.Team_req_card
    self:Allow("collect", false)
    local function finish()
        Preferences.SetString(TAKEN, self.view.data.time)
        if self.gameObject:IsValid() then
            self:Show("collect", false)
        end
    end
    Http:RequestRewardData(param, function(reply)
        finish()
        Goods.Give(reply, Datas.CommodityType.Team_req_card, self:At("card"))
    end, finish)
end

return Wish
