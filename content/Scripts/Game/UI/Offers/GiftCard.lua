-- A character included in an offer, with its name.
local GiftItem = require("Game/UI/Offers/GiftItem")

local GiftCard = GiftItem.extend()

function GiftCard:InitWithCommodity(item, before, told)
    self:Init(item, before, told)
    self:Text("name", self.Say("card." .. item.id))
end

function GiftCard:InitWithCardConfig(card, count, isButton, told)
    self:InitWithCommodity({ id = card.id, count = count }, "x", told)
    self:Allow(nil, isButton)
end

return GiftCard
