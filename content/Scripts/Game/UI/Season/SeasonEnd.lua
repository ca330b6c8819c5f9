-- The season is over: the player's medal, and the prizes for their place.
local Goods = require("Game/UI/Base/Goods")
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance

local FIRST_MEDAL, LAST_MEDAL, MEDALS_WITH_PLACE = 172005, 172008, 3

local SeasonEnd = require("Game/UI/Base/Reveal").extend()

function SeasonEnd:Fill()
    for _, name in ipairs { "medal", "collect", "goods" } do
        self:Show("window/" .. name, false)
    end
    self:Await("window", function(done)
        Http:RequestSeasonPrize(Match3.Datas.SSeasonPrizeInfoParam(), done, function() self:Close() end)
    end, function(season) self:ShowSeason(season) end)
end

-- It may close as long as there is nothing to collect.
function SeasonEnd:MayClose()
    return not self.hasArrived
end

function SeasonEnd:ShowSeason(season)
    self.hasArrived = true
    local goods, medal = {}, nil
    for _, good in ipairs(season.rewardList) do
        if good.id >= FIRST_MEDAL and good.id <= LAST_MEDAL then
            medal = good
        else
            goods[#goods + 1] = good
        end
    end
    if not medal and #goods == 0 then
        return self:Close()
    end
    self:Text("window/head", self.Say("season.over", season.leagueNum))
    self:Show("window/medal", true)
    local card = self:At("window/medal"):GetComponent(Match3.Views.UISeasonCardView)
    if medal then
        local place = medal.id - FIRST_MEDAL + 1
        card:Init(medal, place <= MEDALS_WITH_PLACE and place or 0, season.leagueNum)
    else
        card:ShowCup("Item_172008", self.Say("season.thanks"))
    end
    self:Show("window/goods", true)
    self:ShowGoods(goods)
end

function SeasonEnd:Collect()
    Http:RequestSeasonPrize(Match3.Datas.SGetHighLadderPrizeParam(), function(reply)
        local owed = Http.InitInfo.commonRewardList
        for i = owed.Count - 1, 0, -1 do
            if owed[i].title == "parcel.league" then
                owed:RemoveAt(i)
            end
        end
        Goods.Give(reply, Match3.Datas.CommodityType.League, self:At("window/goods"), function() self:Close() end)
    end, function()
        -- What is still owed reaches the player another way.
        self:RefusedStale("window/collect", nil, self.Close)
    end)
end

return SeasonEnd
