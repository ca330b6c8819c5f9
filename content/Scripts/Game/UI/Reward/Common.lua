-- Everything that is owed to the player, collected with one press.
local Goods = require("Game/UI/Base/Goods")
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance

local CommonReward = require("Game/UI/Base/Reveal").extend()

function CommonReward:Fill()
    local counts, goods = {}, {}
    for _, parcel in pairs(Http.InitInfo.commonRewardList) do
        for _, thing in pairs(parcel.rewardList) do
            if not counts[thing.id] then
                goods[#goods + 1] = { id = thing.id, count = 0 }
                counts[thing.id] = goods[#goods]
            end
            counts[thing.id].count = counts[thing.id].count + thing.count
        end
    end
    self:ShowGoods(goods)
end

-- One parcel after the other. What the server refuses stays owed.
function CommonReward:Collect()
    local owed = Http.InitInfo.commonRewardList
    if owed.Count == 0 then
        return self:Close()
    end
    local parcel = owed[0]
    local param = Match3.Datas.SReceiveCommonParme()
    param.type, param.rid = parcel.claimType, parcel.rid
    Http:ReceiveCommonReward(param, function(reply)
        owed:RemoveAt(0)
        Goods.Give(reply, Match3.Datas.CommodityType.None, self:At("window/goods"), function() self:Collect() end)
    end, function() self:Refused("window/collect") end)
end

return CommonReward
