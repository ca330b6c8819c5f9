-- The first prize of the streak that can be collected.
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance

local StreakPrize = require("Game/UI/Base/View").extend()

function StreakPrize:UPdataPrize(info)
    for _, prize in ipairs(info.rewardList) do
        if prize.level > info.receiveStatus then
            return self:Picture(self.view._prizeImg, Configs:GetIdConfig(prize.id):IconOf(prize.count))
        end
    end
end

return StreakPrize
