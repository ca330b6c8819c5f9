-- Looks of the characters. Each has a row for the own look, with the skin id 100000 + 100 x card id.
local figures = { [110] = "Ninja", [106] = "Cowgirl" }

local rows = {}

local function add(row)
    row.id = #rows + 1
    rows[#rows + 1] = row
end

for _, card in ipairs(require("Game/Config/card_config")) do
    local skin = 100000 + card.id * 100
    add {
        card_id = card.id,
        skin_id = skin,
        skin_type = 0,
        prefab_name = figures[card.id] or tostring(card.id),
        skin_icon = card.icon,
        skin_portrait = card.person,
        item_icon = card.icon,
        name_id = "card." .. card.id,
    }
end

local function extra(card, number, figure, name, kind, param)
    add {
        card_id = card,
        skin_id = 100000 + card * 100 + number,
        skin_type = kind,
        param1 = param,
        prefab_name = figure,
        skin_icon = ("Card_%d_%d"):format(card, number),
        skin_portrait = ("Person_%d_%d"):format(card, number),
        item_icon = ("Card_%d_%d"):format(card, number),
        name_id = name,
        buy_type = 1,
    }
end

local LESS_ENERGY, MORE_TIME = 1, 2
extra(110, 1, "NinjaMoonlit", "skin.110.moonlit", LESS_ENERGY, 1)
extra(106, 1, "CowgirlFrosted", "skin.106.frosted", MORE_TIME, 3)

rows.key = "skin_id"
rows.defaults = {
    description_id = "",
    param1 = 0,
    param2 = "",
    param3 = "",
    heroSkill_id = "",
    rate = 0,
    frame = "",
    skin_description = "",
    skin_tips = "",
    buy_type = 0,
    goods_id = 0,
}
return rows
