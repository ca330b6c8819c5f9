-- The day's films. The window shows and claims; here it gets its list, and its goods fly.
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local StageReward = require("Game/UI/Base/View").extend()

function StageReward:Init(isPositive)
    self:Show("window", false)
    Http:GetStageReward(function(data)
        if self.gameObject:IsValid() then
            Http.AdStageReward, self.view.rewardData = data, data
            require("Game/Managers/RedBadgeManager").GetInstance():See("videos")
            self:Show("window", true)
            self.view:Open(isPositive)
        end
    end, function()
        Tools:OpenTextTip(self.Say("game.allinfo.fail"), nil)
        self.view:Close()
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
