-- The catalogue of everything that can be owned or won. An id's range tells what kind of thing it is.
local rows = {}

local function item(id, name, row)
    row = row or {}
    row.id, row.name = id, name
    row.icon = row.icon or "Item_" .. id
    row.localizeKey = row.localizeKey or "item." .. id
    rows[#rows + 1] = row
end

item(1, "Coins")
item(2, "Five games on fire", { param = "5" })
item(3, "Ten games on fire", { param = "10" })
item(4, "Spin")
item(5, "Super spin")
for i, minutes in ipairs { 15, 30, 60, 120, 360, 1440 } do
    item(5 + i, "On fire", { param = tostring(minutes * 60), icon = "Item_6", localizeKey = "item.6" })
end
item(15, "Spin", { icon = "Item_4", localizeKey = "item.4" })
item(16, "Season pass")
item(22, "Month card", { param = "30" })
item(23, "Shield")
item(25, "Spin star")

for _, card in ipairs(require("Game/Config/card_config")) do
    item(card.id, card.name, { icon = card.icon, localizeKey = "card." .. card.id })
end
for _, perk in ipairs(require("Game/Config/prop_config")) do
    item(perk.id, perk.name, { icon = perk.icon })
end
for _, emote in ipairs(require("Game/Config/expression_config")) do
    item(emote.id, emote.info, { icon = emote.icon ~= "" and emote.icon or "Emote_words" })
end
for _, sticker in ipairs(require("Game/Config/sticker_config")) do
    item(sticker.id, sticker.name, { icon = sticker.icon, localizeKey = sticker.words })
end

-- Skins can be won for good, for a day (18) or for five battles (19); the id tells which.
for _, skin in ipairs(require("Game/Config/skin_config")) do
    if skin.skin_type ~= 0 then
        for i, kind in ipairs { 0, 18, 19 } do
            item(skin.skin_id + (i - 1) * 10000, "", {
                type = kind, icon = skin.skin_icon, localizeKey = skin.name_id,
                goods_id = skin.skin_id, card_id = skin.card_id,
            })
        end
    end
end

-- Boxes. `param` gives the number of draws and how many pieces of each; "1,1" if empty.
local CARDS, CARD_BLIND, STICKERS, PERKS = 2, 5, 6, 32
item(20016, "Silver card box", { type = CARDS })
item(20017, "Gold card box", { type = CARDS })
item(20018, "Diamond card box", { type = CARDS })
item(20042, "Legend card box", { type = CARDS })
item(20045, "Copper card box", { type = CARDS })
item(20020, "Surprise card", { type = CARD_BLIND })
item(20025, "Sticker pack", { type = STICKERS, param = "3,1" })
item(20032, "Perk box", { type = PERKS, param = "8,4" })

-- A medal's name includes the season.
for place = 1, 4 do
    item(172004 + place, "item.medal" .. place, { localizeKey = "item.medal" })
end

-- The day's rules are not goods, but they have a picture and a line here too.
for _, rule in ipairs(require("Game/Config/rule_config")) do
    item(rule.id, "", { icon = "icon_" .. rule.id, localizeKey = "icon_" .. rule.id })
end

rows.defaults = { type = 0, goods_id = 0, card_id = 0, param = "" }
rows.each = { "{localizeKey}", "ConfigImages/{icon}.png" }
return rows
