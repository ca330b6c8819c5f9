-- Battles between any characters, with any perks and any daily rule from the tables. The same number always gives the same
-- battle, so both clients of a pair agree on it without exchanging a message.
local Json = require("rapidjson")
local exists = CS.Orrin.Assets.Exists

local GUEST_MODE, FIRST_GUEST = 433, 43300
local FIRST_ELEMENT, LAST_ELEMENT = 501, 513

local AnyBattle = {}
local choices

local function readTables()
    local cards, perks, rules = {}, {}, {}
    for _, skin in ipairs(require("Game/Config/skin_config")) do
        if (skin.skin_type or 0) == 0 and exists("BattleRoles/Role_" .. skin.prefab_name .. ".prefab") then
            cards[#cards + 1] = skin.card_id
        end
    end
    for _, perk in ipairs(require("Game/Config/prop_config")) do
        if exists("BattlePerks/Perks_" .. perk.id .. ".prefab") then
            perks[#perks + 1] = perk.id
        end
    end
    local table = require("Game/Config/rule_config")
    for _, rule in ipairs(table) do
        rules[#rules + 1] = setmetatable(rule, { __index = table.defaults })
    end
    return { cards = cards, perks = perks, rules = rules }
end

local function isElement(rule)
    return rule.id >= FIRST_ELEMENT and rule.id <= LAST_ELEMENT
end

-- The rule, and what each side plays with.
local function drawAll(number)
    choices = choices or readTables()
    local state = number * 7919 % 2147483646 + 1
    local function roll()
        state = state * 48271 % 2147483647
        return state / 2147483647
    end
    local function draw(list)
        return list[1 + math.floor(roll() * #list)]
    end
    local rule, sides = draw(choices.rules), {}
    for i = 1, 2 do
        -- Skills need little energy, so that they are used more than once. Half of the players wear their character's other look.
        local side = { card = draw(choices.cards), energy = 3 + math.floor(roll() * 5), perks = { draw(choices.perks) }, look = math.floor(roll() * 2) }
        repeat side.perks[2] = draw(choices.perks) until side.perks[2] ~= side.perks[1]
        sides[i] = side
    end
    return rule, sides
end

-- Changes the start record of a battle between two devices.
function AnyBattle.Change(start, number)
    local rule, sides = drawAll(number)
    local record = { id = rule.id > FIRST_GUEST and GUEST_MODE or rule.id, ratio = rule.ratio, max = rule.max, min = rule.min }
    start.element_desc = isElement(rule) and Json.encode(record) or ""
    start.mode_desc = isElement(rule) and "" or Json.encode({ record })
    -- The rounds stay as they are: the server counts them, and takes no result before the last one.
    start.round_step, start.round_time, start.color_num = rule.moves, rule.seconds, rule.colours
    for i, user in ipairs(start.users) do
        local side = sides[i]
        user.card_id, user.card_charge, user.skin_id = side.card, side.energy, side.look > 0 and 100000 + side.card * 100 + side.look or 0
        user.items = { { item_id = side.perks[1], unlock = true }, { item_id = side.perks[2], unlock = true } }
    end
end

-- The same battle as options for `Game/Battle/Practice`.
function AnyBattle.Words(number)
    local rule, sides = drawAll(number)
    return string.format("seed=%d %s=%d card=%d look=%d energy=%d perks=%s rivalCard=%d rivalLook=%d rivalEnergy=%d rivalPerks=%s", number,
        isElement(rule) and "element" or "mode", rule.id, sides[1].card, sides[1].look, sides[1].energy, table.concat(sides[1].perks, ","),
        sides[2].card, sides[2].look, sides[2].energy, table.concat(sides[2].perks, ","))
end

-- The options of a battle for each daily rule, one per line, with all characters and perks in turn.
function AnyBattle.Tour()
    choices = choices or readTables()
    local lines = {}
    for i, rule in ipairs(choices.rules) do
        local function of(list, place) return list[(2 * i + place) % #list + 1] end
        lines[i] = string.format("seed=%d %s=%d energy=3 card=%d perks=%d,%d rivalEnergy=3 rivalCard=%d", i, isElement(rule) and "element" or "mode",
            rule.id, of(choices.cards, 0), of(choices.perks, 0), of(choices.perks, 1), of(choices.cards, 1))
    end
    return table.concat(lines, "\n")
end

return AnyBattle
