-- A character's face, as it flies to the player.
local CardFace = require("Game/UI/Base/View").extend()

function CardFace:Init(card)
    self:Picture("face", card.icon)
end

return CardFace
