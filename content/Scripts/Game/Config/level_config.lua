-- What each level offers, in the letters of `rule_config`: d everything falls down, c a centre, r room, b no covers.
-- A battle takes a level that offers everything its rules need.
local rows = { each = { "Levels/Level_{id}.json" } }
for offers, ids in pairs {
    dcrb = { 1, 2, 6, 7, 10, 14, 22, 23 },
    drb = { 3 },
    dcb = { 4, 5, 12, 15 },
    cb = { 8 },
    crb = { 9, 16, 17 },
    dcr = { 11, 13, 18, 19, 20, 21, 24 },
} do
    for _, id in ipairs(ids) do
        rows[id] = { id = id, offers = offers }
    end
end
return rows
