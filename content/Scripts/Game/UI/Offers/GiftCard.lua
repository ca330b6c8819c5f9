-- A character included in an offer, with its name.
local GiftItem = require("Game/UI/Offers/GiftItem")

local GiftCard = GiftItem.extend()

function GiftCard:InitWithCommodity(item, before, pressed)
    self:Init(item, before, pressed)
    self:Text("name", self.Say("card." .. item.id))
end

function GiftCard:InitWithCardConfig(card, count, isButton, pressed)
    self:InitWithCommodity({ id = card.id, count = count }, "x", pressed)
    self:Allow(nil, isButton)
end

return GiftCard
