-- What has something to show by itself just now: one function for each name of the table popup_config. It answers what its window
-- is given, or true; nothing when there is nothing to show.
local Http = CS.Vellaro.Match3.Services.HttpService.Instance
local Preferences = CS.Orrin.Preferences

local Due = {}

function Due.CommonReward()
    local owed = Http.InitInfo.commonRewardList
    return owed ~= nil and owed.Count > 0
end

-- Once ever.
function Due.Praise()
    return Preferences.GetInt("Zo_PraiseState") == 0
end

for name, dot in pairs { RichMan = "jar", LotteryTicket = "draw" } do
    Due[name] = function()
        return require("Game/Managers/RedBadgeManager").GetInstance():IsLit(dot)
    end
end

return Due
