-- The wheels. Prizes are "index,id,count", twelve of them clockwise from the top.
local function wheel(prizes)
    local parts = {}
    for i, prize in ipairs(prizes) do
        parts[i] = ("%d,%d,%d"):format(i - 1, prize[1], prize[2])
    end
    return table.concat(parts, "|")
end

return {
    {
        id = 4,
        type = 4,
        Name = "spin.normal",
        consume = 1,
        productId = 0,
        gainSpinStar = 1,
        serial = 1,
        minSerial = 1,
        unlockCup = 0,
        maxSpinStar = 10,
        insideRewardcs = wheel { { 1, 100 }, { 1, 200 }, { 1, 300 }, { 5, 1 } },
        outsideRewards = wheel {
            { 1, 50 }, { 203, 1 }, { 1, 100 }, { 4, 1 }, { 1, 150 }, { 205, 1 },
            { 1, 75 }, { 2, 1 }, { 1, 200 }, { 206, 1 }, { 1, 300 }, { 20016, 1 },
        },
    },
    {
        id = 5,
        type = 5,
        Name = "spin.super",
        consume = 1,
        productId = 0,
        gainSpinStar = 2,
        serial = 2,
        minSerial = 2,
        unlockCup = 200,
        maxSpinStar = 10,
        insideRewardcs = wheel { { 1, 500 }, { 1, 800 }, { 1, 1200 }, { 20017, 1 } },
        outsideRewards = wheel {
            { 1, 300 }, { 208, 2 }, { 1, 500 }, { 4, 3 }, { 1, 750 }, { 209, 2 },
            { 1, 400 }, { 3, 1 }, { 1, 1000 }, { 212, 2 }, { 1, 2000 }, { 20017, 1 },
        },
    },
}
