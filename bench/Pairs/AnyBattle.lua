-- Changes a battle's start record into one with any characters, perks and rule of the day that the tables offer. Both clients of a
-- pair do it with the same number and get the same battle.
local Json = require("rapidjson")
local exists = CS.Orrin.Assets.Exists

local GUEST_MODE, FIRST_GUEST = 433, 43300
local FIRST_ELEMENT, LAST_ELEMENT = 501, 513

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

local function draw(list, roll)
    return list[1 + math.floor(roll() * #list)]
end

local function applyRule(start, rule)
    local told = { id = rule.id > FIRST_GUEST and GUEST_MODE or rule.id, ratio = rule.ratio, max = rule.max, min = rule.min }
    local isElement = rule.id >= FIRST_ELEMENT and rule.id <= LAST_ELEMENT
    start.element_desc = isElement and Json.encode(told) or ""
    start.mode_desc = isElement and "" or Json.encode({ told })
    start.rounds, start.round_step, start.round_time, start.color_num = rule.rounds, rule.moves, rule.seconds, rule.colours
end

return function(start, number)
    choices = choices or readTables()
    local state = number * 7919 % 2147483646 + 1
    local function roll()
        state = state * 48271 % 2147483647
        return state / 2147483647
    end
    applyRule(start, draw(choices.rules, roll))
    for _, user in ipairs(start.users) do
        -- Little energy, so that the skill is met more than once.
        user.card_id, user.card_charge, user.skin_id = draw(choices.cards, roll), 3 + math.floor(roll() * 5), 0
        local first = draw(choices.perks, roll)
        local second
        repeat second = draw(choices.perks, roll) until second ~= first
        user.items = { { item_id = first, unlock = true }, { item_id = second, unlock = true } }
    end
end
