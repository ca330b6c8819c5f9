-- The characters' looks. Each character has a row for its original look, with the skin id 100000 + 100 x card id.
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
        folder = "BattleRoles",
        prefab_name = figures[card.id] or tostring(card.id),
        skin_icon = card.icon,
        skin_portrait = card.person,
        item_icon = card.icon,
        name_id = "card." .. card.id,
    }
end

-- The guide, who isn't playable.
add {
    card_id = 105,
    skin_id = 110500,
    skin_type = 0,
    prefab_name = "105",
    skin_icon = "Card_105",
    skin_portrait = "Person_105",
    item_icon = "Card_105",
    name_id = "card.105",
}

-- One more look for each character. It helps a little, in turn by position: the skill needs less energy, the player has
-- more time for a turn, or the rival has less.
local HELP = { { type = 1, by = 1 }, { type = 2, by = 3 }, { type = 3, by = 2 } }
local looks = {
    [110] = { figure = "NinjaMoonlit", name = "skin.110.moonlit" },
    [106] = { figure = "CowgirlFrosted", name = "skin.106.frosted" },
}

for place, card in ipairs(require("Game/Config/card_config")) do
    local look, help, picture = looks[card.id], HELP[(place - 1) % #HELP + 1], card.id .. "_1"
    add {
        card_id = card.id,
        skin_id = 100001 + card.id * 100,
        skin_type = help.type,
        param1 = help.by,
        prefab_name = look and look.figure or picture,
        skin_icon = "Card_" .. picture,
        skin_portrait = "Person_" .. picture,
        item_icon = "Card_" .. picture,
        name_id = look and look.name or "skin." .. card.id,
        buy_type = 1,
        goods_id = 60000 + card.id,
    }
end

rows.key = "skin_id"
rows.each = {
    "{name_id}", "{folder}/Role_{prefab_name}.prefab", "ConfigImages/{skin_icon}.png", "ConfigImages/{skin_portrait}.png",
}
rows.defaults = {
    folder = "BattleRolesSkin",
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
