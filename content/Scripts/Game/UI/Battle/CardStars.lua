-- The row of stars below a card, centred.
local Vector2 = CS.System.Numerics.Vector2

-- `gap`: the distance from one star to the next.
local CardStars = require("ZEPHLua/Utility/Class").extend { gap = 72 }

local MOST = 3

function CardStars:SetStar(count)
    for i = 1, MOST do
        local star = self.row:Find(tostring(i))
        star:SetActive(i <= count)
        star.Rect.AnchoredPosition = Vector2((i - (math.min(count, MOST) + 1) / 2) * self.gap, 0)
    end
end

-- The first and second stars of a legend.
CardStars.SetCrown = CardStars.SetStar
CardStars.SetUR = CardStars.SetStar

return CardStars
