-- The week's videos. The window shows and claims them; this script fetches their list and lets the goods fly.
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance

local StageReward = require("Game/UI/Base/View").extend { wait = require("Game/UI/Base/Window").wait }

function StageReward:Init(isPositive)
    self:Await("window", function(done, failed) Http:GetStageReward(done, failed) end, function(data)
        Http.AdStageReward, self.view.rewardData = data, data
        require("Game/Managers/RedBadgeManager").GetInstance():See("videos")
        self.view:Open(isPositive)
        for place, present in ipairs(data.reward) do
            local icon = self:At(("window/cells/cell%d/icon"):format(place + 1))
            self:Press(icon, function() Match3.Views.UITipsView.Instance:showClickInfo_rect(icon.Transform, present.id, present.count) end)
        end
    end)
end

function StageReward:SendReward(reply)
    local function done()
        if self.gameObject:IsValid() then
            self.view:FinishFly()
        end
    end
    require("Game/UI/Base/Goods").Give(reply, Match3.Datas.CommodityType.None, self:At("window/cells"), done, done)
end

return StageReward
