-- The flags that players can choose. The default is the flag of their region.
local rows = { key = "id", each = { "Flags/{flag}.png" } }
for code in ([[
    AT AU BE BG BR CA CH CN CZ DE DK EE ES FI FR GB GR HU ID IE IL IN IS IT JP KR LT MY NG NL NO NZ PE PL PT RO RU SE SG SK TR UA US
]]):gmatch("%u%u") do
    rows[#rows + 1] = { id = #rows + 1, flag = code }
end
return rows
