-- Something included in the season pass.
local Match3 = CS.Vellaro.Match3
local Configs = Match3.Managers.ConfigResourceLoader.Instance

local SeasonGift = require("Game/UI/Base/View").extend()

function SeasonGift:Init(gift)
    self:Reward("prize", gift.id, gift.count)
end

return SeasonGift
