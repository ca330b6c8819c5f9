-- An event's ranking: the best hundred, what each place brings, and the player's own row below. Subclasses name the event by
-- `id`, a number from Game/Lobby/Events, and say in `Main(info)` what the large button says and does while it is running.
local Events = require("Game/Lobby/Events")
local Goods = require("Game/UI/Base/Goods")
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance
local RowView = Match3.Views.UITimeRankItemView

local Board = require("Game/UI/Base/Window").extend()

-- The queue calls twice, and only the second call says who opened it.
function Board:Init() end

function Board:Open(isPositive)
    self:Begin(nil, isPositive)
end

function Board:Fill()
    Events.Seen(self.id)
    for _, name in ipairs { "time", "main", "own", "rules" } do
        self:Show("window/" .. name, false)
    end
    self:Text("window/none", "")
    self:Text("window/about", self.Say(("event.%d.doc"):format(self.id)))
    self:Ask()
end

function Board:Ask()
    Events.TellOf(self.id, self, function(event, isRunning) self:ShowEvent(event, isRunning) end)
end

function Board:ShowEvent(event, isRunning)
    local info = event.activityInfo
    self.info = info
    self:Show("window/time", true)
    Events.ShowTime(self, "window/time", event)
    self:Text("window/none", info.rankList.Count == 0 and self.Say("rank.none") or "")
    local places = {}
    for _, player in ipairs(info.rankList) do
        places[#places + 1] = player
    end
    self:List("window/rows", places, function(cell, player) self:ShowPlace(cell.gameObject, player) end)
    self:Show("window/own", true)
    self:ShowPlace(self:At("window/own"), info.selfRank)
    self:ShowMain(isRunning, info)
end

function Board:ShowPlace(row, player)
    local place, prizes = player.rankNum, self.info.rewardRankList
    row:GetComponent(RowView):ShowPlayerInfo(player, place - 1, place > 0 and place <= prizes.Count and prizes[place - 1] or nil)
    local heart = row:Find("heart")
    if heart then
        self:ShowHeart(heart, player)
    end
end

function Board:ShowHeart(heart)
    self:Show(heart, false)
end

function Board:ShowMain(isRunning, info)
    local words, action
    if isRunning then
        words, action = self:Main(info)
    else
        self:Text("window/about", self.Say(info.rankNum > 0 and "board.over" or "board.missed", info.rankNum))
        if info.receiveStatus == 1 then
            words, action = self.Say("persion.btn.claim"), self.Collect
        end
    end
    self:Show("window/main", words)
    if words then
        self:Text("window/main", words)
        self:Allow("window/main", true)
        self:Press("window/main", action)
    end
end

function Board:Collect()
    self:Allow("window/main", false)
    local param = Match3.Datas.SGetVer2ReceiveRewardInfoParam()
    param.aid, param.id = self.id, tonumber(self.info.id) or 0
    Http:GetVer2ActivityReward(param, function(reply)
        Goods.Give(reply, Match3.Datas.CommodityType.TimeLimitedRank, self:At("window/own"), function()
            self:Ask()
        end)
    end, function(code) self:RefusedAnew("window/main", code) end)
end

-- Starts a battle; `kind` if it isn't the usual one.
function Board:Play(kind)
    self:Close()
    require("Game/Lobby/Lobby").Play(kind)
end

return Board
