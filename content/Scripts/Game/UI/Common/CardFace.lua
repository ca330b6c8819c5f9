-- A character's face, as it flies to the player or lies in a fan.
local CardFace = require("Game/UI/Base/View").extend()

function CardFace:Init(card, count, isButton)
    self:Picture("face", card.icon)
    local view = self.gameObject:GetComponent(CS.Vellaro.Match3.Views.UICardView)
    if view._cardBtn ~= nil then
        self:Allow(view._cardBtn, isButton)
        self:Press(view._cardBtn, function()
            if view.OnClickCard ~= nil then
                view.OnClickCard(card.id, count)
            end
        end)
    end
end

return CardFace
