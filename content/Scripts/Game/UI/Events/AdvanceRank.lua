-- Participants are ranked by the trophies they win during the event. Others give hearts to the top three, one a day to each.
local Events = require("Game/Lobby/Events")
local Goods = require("Game/UI/Base/Goods")
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance

local FIRST = 3

local AdvanceRank = require("Game/UI/Events/Board").extend { id = Events.CLIMB }

function AdvanceRank:Main(info)
    if (info.groupNo or "") ~= "" then
        self:Text("window/about", self.Say("event.23.joined"))
        return self.Say("board.play"), function() self:Play() end
    end
    return self.Say("board.join"), self.Join
end

function AdvanceRank:Join()
    self:Allow("window/main", false)
    Http:RequestJoinAdvanceRank(function()
        self:Ask()
    end, function(code) self:RefusedAnew("window/main", code) end)
end

function AdvanceRank:ShowHeart(heart, player)
    local isOwn, isGiven = player.uid == Http.LoginResult.uid, self.info.likeNumList:Contains(player.uid)
    self:Show(heart, player.rankNum > 0 and player.rankNum <= FIRST and self.info.state == 1)
    self:Text(heart, player.likeNum > 0 and player.likeNum or "")
    self:Picture(heart, isGiven and "UI/round-red.png" or "UI/round-grey.png")
    self:Allow(heart, not isOwn and not isGiven)
    self:Press(heart, function()
        self:Allow(heart, false)
        local param = Match3.Datas.SLikeAdvanceRankParam()
        param.likeUid = player.uid
        Http:RequestLikeAdvanceRank(param, function(reply)
            Goods.Give(reply.productModel, Match3.Datas.CommodityType.AdvanceRankLike, heart)
            self:Ask()
        end, function(code) self:RefusedAnew(heart, code) end)
    end)
end

return AdvanceRank
