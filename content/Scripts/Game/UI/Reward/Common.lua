-- Everything that is owed to the player, collected with one press.
local Goods = require("Game/UI/Base/Goods")
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance

local CommonReward = require("Game/UI/Base/Reveal").extend()

function CommonReward:Fill()
    local lists = {}
    for _, parcel in pairs(Http.InitInfo.commonRewardList) do
        lists[#lists + 1] = parcel.rewardList
    end
    self:ShowGoods(self.Join(lists))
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
