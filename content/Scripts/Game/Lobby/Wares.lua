-- What the rows of goods_config contain, for scripts that sell, give or name the goods.
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local COINS = 1

-- `sale`: what the coin sale offers.
local Wares = { rows = {}, sale = {} }

for _, row in ipairs(require("Game/Config/goods_config")) do
    Wares.rows[row.id] = row
    if row.per == "sale" then
        table.insert(Wares.sale, row.id)
    end
end

-- Goods written as "id,count|id,count", each with `id` and `count`.
function Wares.Read(text)
    local goods = {}
    for id, count in text:gmatch("(%d+),(%d+)") do
        goods[#goods + 1] = { id = tonumber(id), count = tonumber(count) }
    end
    return goods
end

-- Empty when there is no such row.
function Wares.Goods(id)
    local row = Wares.rows[id]
    return Wares.Read(row and row.goods or "")
end

-- The name that players see: "Coins x30 + Shield".
function Wares.Name(id)
    local names = {}
    for i, good in ipairs(Wares.Goods(id)) do
        local name = Tools:GetLocalizedString(Configs:GetIdConfig(good.id).localizeKey)
        names[i] = good.count > 1 and name .. " x" .. good.count or name
    end
    return table.concat(names, " + ")
end

-- One picture for all of it, preferably not coins: they come with many things.
function Wares.Icon(id)
    local goods = Wares.Goods(id)
    local first = goods[1] and goods[1].id == COINS and goods[2] or goods[1]
    return first and Configs:GetIdConfig(first.id).icon
end

return Wares
