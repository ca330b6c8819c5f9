-- The perks. 201 and 202 are free; the others are sold in fives and twenties.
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
    perk(201, "Mallet", 0, 0),
    perk(202, "Whirl", 0, 0),
    perk(203, "Column Popper", 20, 100),
    perk(205, "Fuse Box", 24, 200),
    perk(206, "Swap Door", 24, 300),
    perk(208, "Star Maker", 30, 400),
    perk(209, "Mini Wand", 30, 500),
    perk(210, "Mini Mastermind", 36, 700),
    perk(211, "Parcel Bomb", 28, 900),
    perk(212, "Storm Jar", 36, 1100),
}
