-- Something included in the season pass.
local SeasonGift = require("Game/UI/Base/View").extend()

function SeasonGift:Init(gift)
    self:Reward("prize", gift.id, gift.count)
end

return SeasonGift
