-- The characters. "release" is 1 for those who can be taken into a battle; "charge" is the energy their skill needs.
local function card(id, name, grade, star, price, charge, info, more)
    local row = {
        id = id,
        name = name,
        official_name = name,
        nickname = name:match("%S+"),
        replace_name = name,
        unlock_name = name,
        grade = grade,
        star = star,
        cardQuality = grade * 3 + star,
        price = price,
        threeprice = price * 27 // 10,
        charge = charge,
        skill_info = info,
        icon = "Card_" .. id,
        icon_lock = "CardLock_" .. id,
        person = "Person_" .. id,
        skill_icon = "Skill_" .. id,
        unlock_key = "card." .. id,
        onecard = 40000 + id * 10 + 1,
        fivecard = 40000 + id * 10 + 5,
        sealone = 40000 + id * 10 + 2,
        sealfive = 40000 + id * 10 + 6,
    }
    for _, column in ipairs { "sort", "release", "price_type", "cooldown", "unlock", "group" } do
        row[column] = more and more[column]
    end
    return row
end

local COPPER, SILVER, GOLD, DIAMONDS, LEGEND = 0, 1, 2, 3, 4
local BY_VIDEO = 4

local rows = {
    card(110, "Suri Swiftleaf", GOLD, 1, 150, 9, "Cuts through the row and the column of a piece you choose.", { release = 1 }),
    card(106, "Clementine Pop", SILVER, 1, 90, 6, "Fires five rockets at pieces away from the border.", { release = 1 }),
    card(101, "Pip Tinker", COPPER, 1, 30, 7, "Sends clockwork flyers that clear whole rows."),
    card(102, "Bramble Topper", COPPER, 2, 40, 7, "Pulls special pieces out of a tall hat."),
    card(103, "Finch Cloverby", COPPER, 3, 50, 7, "Scatters lucky clovers that pop what they touch."),
    card(104, "Zigzag Nell", SILVER, 2, 100, 8, "Lets a ribbon snake across the board."),
    card(107, "Marina Moss", GOLD, 2, 170, 9, "Pours water that spreads from the piece you choose."),
    card(108, "Captain Quill", SILVER, 3, 110, 8, "Marches a row of ducklings over the board."),
    card(109, "Bobbin Brick", COPPER, 1, 40, 7, "Drops blocks that crush what lies below.", { price_type = BY_VIDEO, cooldown = 14400 }),
    card(111, "Doctor Thimble", GOLD, 3, 190, 10, "Turns plain pieces into special ones."),
    card(112, "Woolly Umber", SILVER, 2, 120, 8, "Knits one colour into its neighbours."),
    card(113, "Ember Drake", LEGEND, 1, 400, 11, "Breathes along the swap you make."),
    card(114, "Lumi Moonray", DIAMONDS, 1, 260, 10, "Marks pieces that shine again after the next move."),
    card(115, "Bolo Boomwhistle", DIAMONDS, 2, 280, 10, "Leaves a bomb that goes off at the end of the turn."),
    card(116, "Professor Hoot", GOLD, 2, 180, 9, "Knows which pieces fit together best."),
    card(117, "Orbit Ollie", LEGEND, 2, 450, 12, "Beams up one colour and rains it down again."),
}
for i, row in ipairs(rows) do
    row.sort = i
end

rows.defaults = {
    release = 0,
    unlock = 1,
    price_type = 2,
    cooldown = 0,
    group = 0,
    unlock_buy = 1,
    grade_name = "",
    purchase_title_icon = "",
    purchase_desc = "",
    unlock_background = "",
}
return rows
