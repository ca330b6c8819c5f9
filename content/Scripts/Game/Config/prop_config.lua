-- The perks, and the trophies that unlock them. 201 and 202 are free; the others are sold in fives and twenties.
local function perk(id, name, price, unlocks)
    return {
        id = id,
        name = name,
        icon = "Perk_" .. id,
        click = "PerkClick_" .. id,
        price = price,
        item1_price = price * 5,
        item2_price = price * 17,
        unlocks = unlocks,
    }
end

return {
    defaults = { item1_count = 5, item2_count = 20 },
    each = { "item.{id}", "item.info.guide{id}", "ConfigImages/{icon}.png", "ConfigImages/{click}.png", "BattlePerks/Perks_{id}.prefab" },
    perk(201, "Mallet", 0, 0),
    perk(202, "Whirl", 0, 0),
    perk(203, "Column Popper", 16, 100),
    perk(204, "Double Dip", 8, 150),
    perk(205, "Fuse Box", 16, 250),
    perk(206, "Swap Door", 18, 300),
    perk(207, "Free Ticket", 10, 200),
    perk(208, "Drop Maker", 16, 400),
    perk(209, "Colour Wand", 22, 500),
    perk(210, "Clever Owl", 20, 700),
    perk(211, "Boom Parcel", 20, 900),
    perk(212, "Storm Jar", 20, 1100),
}
