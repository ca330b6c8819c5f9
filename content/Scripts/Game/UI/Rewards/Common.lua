-- Everything owed to the player, collected with one press.
local Goods = require("Game/UI/Base/Goods")
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance

local MOST_REASONS = 2

local CommonReward = require("Game/UI/Base/Reveal").extend()

function CommonReward:Fill()
    local lists, reasons = {}, {}
    for _, parcel in pairs(Http.InitInfo.commonRewardList) do
        lists[#lists + 1] = parcel.rewardList
        local reason = (parcel.title or "") ~= "" and self.Say(parcel.title)
        if reason and not reasons[reason] then
            reasons[reason], reasons[#reasons + 1] = true, reason
        end
    end
    self:Text("window/why", table.concat(reasons, "\n", 1, math.min(MOST_REASONS, #reasons)))
    self:ShowGoods(self.Join(lists))
end

-- One parcel after another. If the server refuses one, the player isn't kept here: what is still owed comes again later.
function CommonReward:Collect()
    local owed = Http.InitInfo.commonRewardList
    if owed.Count == 0 then
        return self:Close()
    end
    local parcel = owed[0]
    local param = Match3.Datas.SReceiveCommonParme()
    param.type, param.rid = parcel.claimType, parcel.rid
    Http:ReceiveCommonReward(param, function(reply)
        -- The list may have been replaced meanwhile.
        local left = Http.InitInfo.commonRewardList
        for place = left.Count - 1, 0, -1 do
            if left[place].rid == parcel.rid then
                left:RemoveAt(place)
            end
        end
        Goods.Give(reply, Match3.Datas.CommodityType.None, self:At("window/goods"), function() self:Collect() end)
    end, function(code)
        self:RefusedStale("window/collect", code, function()
            local left = Http.InitInfo.commonRewardList
            if left.Count == 0 or left[0].rid == parcel.rid then
                self:Close()
            else
                self:Fill()
            end
        end)
    end)
end

return CommonReward
