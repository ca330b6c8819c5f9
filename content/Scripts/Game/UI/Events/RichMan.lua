-- The ticket jar. The window counts down and lets the tickets fly; this script asks the server and hands out the goods.
local Events = require("Game/Lobby/Events")
local Goods = require("Game/UI/Base/Goods")
local Tickets = require("Game/Lobby/Tickets")
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local PICTURES = 16

local RichMan = require("Game/UI/Base/View").extend()

-- The window has opened.
function RichMan:Begin()
    local view, event = self.view, Match3.Managers.Ver2ActivityManager.Instance:GetActivityInfoList(Events.JAR)
    -- It may end, and even go off show, while the window is open.
    self.run = tonumber(event.activityInfo.id)
    self:Press("shade", function() view:Close() end)
    local ends = event.endTime
    local function tell()
        local isOver = ends <= Tools:GetTimeStamp(false)
        self:Text("window/opens", isOver and "" or self.Say("jar.opens", Tools:GetDayOrHoursTimes(ends)))
    end
    tell()
    Tools:DOLoopExec(1, self.gameObject, tell)
    local tickets, prizes = view.TicketCount, view.richManData.showRewards
    local cells, most = view.content, 1
    for i, prize in pairs(prizes) do
        -- Each prize needs this many tickets. The first cell is the one that all others are copied from.
        local cell, isReached = cells:GetChild(i + 1).Object, tickets >= prize.index
        self:Show(cell:Find("need"), true)
        self:Text(cell:Find("need"), prize.index)
        self:Show(cell:Find("need/reached"), isReached)
        self:Show(cell:Find("other"), isReached)
        most = math.max(most, prize.index)
    end
    local shown = math.min(PICTURES, math.ceil(tickets / most * PICTURES))
    for i = 1, PICTURES do
        self:Show("window/jar/tickets/ticket" .. i, i <= shown)
    end
end

function RichMan:GetServerReward()
    local param = Match3.Datas.SLotteryTicketParam()
    param.aid, param.id = Events.JAR, self.run
    Http:GetReceiveBigWinReward(param, function(reply)
        if self.gameObject:IsNull() then
            return self:SendReward(reply)
        end
        for i = 1, PICTURES do
            self:Show("window/jar/tickets/ticket" .. i, false)
        end
        self.view:SetTickets(0)
        self:Clear()
        self.Sound("BX_open")
        self.chest:SetAnimation(0, "open", false)
        self.view:AddGetRewardFromServer(reply)
    end, function(code)
        self:Refused("window/claim", code)
        Events.Refresh(function()
            if self.gameObject:IsValid() and not Tickets.Jar() then
                self.view:Close()
            end
        end)
    end)
end

-- Clears away what was on offer, to make room for what was won.
function RichMan:Clear()
    local cells = self.view.content
    for i = cells.ChildCount - 1, 1, -1 do
        CS.Orrin.EngineObject.DestroyNow(cells:GetChild(i).Object)
    end
end

function RichMan:SendReward(reply)
    local function done()
        if self.gameObject:IsValid() then
            self.view:FinishFly()
        end
    end
    Goods.Give(reply, Match3.Datas.CommodityType.RichMan, self:At("window/chest"), done, done)
end

function RichMan:DoDestroy()
    require("Game/UI/Base/View").DoDestroy(self)
    Events.Refresh()
end

return RichMan
