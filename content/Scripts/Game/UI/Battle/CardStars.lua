-- The row of stars below a card.
local CardStars = {}
CardStars.__index = CardStars

local MOST = 3

function CardStars.new()
    return setmetatable({}, CardStars)
end

function CardStars:SetStar(count)
    for i = 1, MOST do
        self.row:Find(tostring(i)):SetActive(i <= count)
    end
end

return CardStars
