-- The lucky draw. The window shows prizes and prices; this script opens a box for tickets and hands out what was in it.
local Events = require("Game/Lobby/Events")
local Goods = require("Game/UI/Base/Goods")
local Match3, Tools = CS.Vellaro.Match3, CS.Vellaro.Tools
local Http = Match3.Services.HttpService.Instance
local Configs = Match3.Managers.ConfigResourceLoader.Instance

local SECONDS_TO_OPEN, SECONDS_TO_SEE = 0.5, 1.8

local Window = require("Game/UI/Base/Window")
local Lottery = Window.extend { ways = { "shade" } }

function Lottery:Fill()
    local view = self.view
    view.activityManager, view.httpService, view._tansyTools = Match3.Managers.Ver2ActivityManager.Instance, Http, Tools.TansyTools.Instance
    if not self:Read() then
        return
    end
    view:AddShowReward()
    view:AddButtonClick()
    view:ResetViewUI()
    Events.ShowTime(self, view._uiEndTime, view._serverInfo)
    for name, prizes in pairs { small = view.richManData.minRewards, big = view.richManData.maxRewards } do
        self:Text("info/" .. name .. "/equal", self.Say("draw.equal", prizes.Count))
    end
    self:Press("redeem/box", self.Draw)
end

-- Reads what the server sent; returns whether the draw is still there.
function Lottery:Read()
    local view = self.view
    view._serverInfo = view.activityManager:GetActivityInfoList(Events.DRAW)
    if view._serverInfo == nil then
        self:Close()
        return false
    end
    view.richManData = Tools.Json.Read(Match3.Datas.LotteryTicketData, view._serverInfo.activityInfo.data)
    return true
end

function Lottery:MayClose()
    return not self.isDrawing
end

function Lottery:Draw()
    if self.isDrawing then
        return
    end
    local view, param = self.view, Match3.Datas.SLotteryTicketParam()
    param.aid, param.id, param.bigWinId = Events.DRAW, tonumber(view._serverInfo.activityInfo.id), view.SelectRedeem
    self.isDrawing = true
    self:Show("redeem/close", false)
    self:Show("redeem/box/hint", false)
    Http:GetReceiveBigWinReward(param, function(reply)
        if self.gameObject:IsValid() then
            local data, prize = view.richManData, reply.productList[0]
            Tools.ThinkingDataManager.Instance:LogLotteryTicketEvent(param.id, view.SelectRedeem, view:FindRewardRank(reply), data.claim, prize.id, prize.count)
            data.claim = data.claim - (view.SelectRedeem == 0 and data.minExchange or data.maxExchange)
            self:Reveal(reply)
        end
    end, function(code)
        if self.gameObject:IsNull() then
            return
        end
        self:Refused("redeem/box", code)
        self:Rest()
        Events.Refresh(function()
            if self.gameObject:IsValid() and self:Read() then
                view:ResetViewUI()
            end
        end)
    end)
end

function Lottery:Reveal(reply)
    local view, prize = self.view, reply.productList[0]
    self.Sound("BX_open")
    self.chest:SetAnimation(0, "open", false)
    Tools.TansyTools.Instance:DOLateExec(SECONDS_TO_OPEN, self.gameObject, function()
        local rank = view:FindRewardRank(reply)
        view._uiRedeemRank.Sprite = private(view)._frameRank[rank]
        self:Text("redeem/won/rank/text", self.Say("draw.rank" .. rank))
        self:Picture("redeem/won/icon", Configs:GetIdConfig(prize.id):IconOf(prize.count))
        self:Text("redeem/won/count", prize.count > 1 and "x" .. prize.count or "")
        self:Show("redeem/won", true)
        self.Sound(rank == 0 and "New_unlock_3card" or "BX_perks")
    end)
    Tools.TansyTools.Instance:DOLateExec(SECONDS_TO_OPEN + SECONDS_TO_SEE, self.gameObject, function() view:SendReward(reply) end)
end

function Lottery:SendReward(reply)
    local function done()
        if self.gameObject:IsValid() then
            self:Rest()
        end
    end
    Goods.Give(reply, Match3.Datas.CommodityType.RichMan, self:At("redeem/won"), done, done)
end

-- Ready for the next draw.
function Lottery:Rest()
    self.isDrawing = false
    self:Show("redeem", false)
    self:Show("redeem/close", true)
    self:Show("redeem/box/hint", true)
    self:Show("redeem/won", false)
    self:Show("redeem/fx", false)
    self.chest:SetAnimation(0, "idle", true)
    self.view:ResetViewUI()
end

function Lottery:DoDestroy()
    Window.DoDestroy(self)
    Events.Refresh()
end

return Lottery
