-- What the player takes into the next battle, remembered on this device.
local Match3 = CS.Vellaro.Match3
local Preferences = CS.Orrin.Preferences
local Http = Match3.Services.HttpService.Instance
local json, Looks = require("rapidjson"), require("Game/Battle/Looks")

local CARD, PERKS, MODE, EMOTES = "home_card", "home_perks", "home_mode", "home_emotes"
local MOST_PERKS = 2

local Choice = { MODES = { "computer", "player" } }

local cards, perks = {}, {}
for _, config in ipairs(require("Game/Config/card_config")) do
    cards[config.id] = config
end
for _, config in ipairs(require("Game/Config/prop_config")) do
    perks[config.id] = config
end

-- The player's playable characters, in the designers' order.
function Choice.Cards()
    local own = {}
    for _, config in ipairs(require("Game/Config/card_config")) do
        if config.release == 1 and Choice.OwnCard(config.id) then
            own[#own + 1] = config.id
        end
    end
    return own
end

function Choice.OwnCard(id)
    local entry = Choice.CardEntry(id)
    return entry and entry.count > 0 and entry or nil
end

-- Includes characters that can be had now. Those without an entry aren't available yet.
function Choice.CardEntry(id)
    local held = Http.InitInfo.card
    for i = 0, held.Count - 1 do
        if held[i].id == id then
            return held[i]
        end
    end
end

function Choice.Card()
    local own, chosen = Choice.Cards(), Preferences.GetInt(CARD)
    for _, id in ipairs(own) do
        if id == chosen then
            return id
        end
    end
    return own[1]
end

function Choice.SetCard(id)
    Preferences.SetInt(CARD, id)
end

-- The special look a character is wearing, 0 for its own, which is how battles know them.
function Choice.SpecialSkin(card)
    local entry = Choice.OwnCard(card)
    return entry and entry.skinId or 0
end

-- The look a character is wearing; the chosen character's by default.
function Choice.Skin(card)
    card = card or Choice.Card()
    local special = Choice.SpecialSkin(card)
    return special > 0 and special or 100000 + card * 100
end

-- The energy that a character's skill needs, with the look it is wearing.
function Choice.Energy(card)
    return Looks.Energy(cards[card].charge, Choice.Skin(card))
end

function Choice.IsFree(id)
    return perks[id].price == 0
end

function Choice.PerkCount(id)
    local held = Http.InitInfo.item
    for i = 0, held.Count - 1 do
        if held[i].id == id then
            return held[i].count
        end
    end
    return 0
end

-- The chosen perks that are still available; the free ones by default.
function Choice.Perks()
    local stored = Preferences.GetString(PERKS)
    local wanted, there = stored ~= "" and json.decode(stored) or { 201, 202 }, {}
    for _, id in ipairs(wanted) do
        if perks[id] and Choice.PerkCount(id) > 0 then
            there[#there + 1] = id
        end
    end
    return there
end

-- Adds the perk to the next battle or removes it. A third perk replaces the first, which is returned.
function Choice.TogglePerk(id)
    local chosen = Choice.Perks()
    for i, perk in ipairs(chosen) do
        if perk == id then
            table.remove(chosen, i)
            Choice.SetPerks(chosen)
            return
        end
    end
    chosen[#chosen + 1] = id
    local replaced = #chosen > MOST_PERKS and table.remove(chosen, 1) or nil
    Choice.SetPerks(chosen)
    return replaced
end

function Choice.SetPerks(chosen)
    Preferences.SetString(PERKS, #chosen > 0 and json.encode(chosen) or "[]")
end

local function ids(held)
    local list = {}
    for i = 0, held and held.Count - 1 or -1 do
        list[#list + 1] = held[i].id
    end
    return list
end

-- All emotes the player owns.
function Choice.OwnEmotes()
    return ids(Http.InitInfo.userExpression.expressionList)
end

-- The four emotes for battles. These are the account's initial ones until the player has chosen, or if the stored choice
-- belongs to another player on this device.
function Choice.Emotes()
    local stored, own = Preferences.GetString(EMOTES), {}
    for _, id in ipairs(Choice.OwnEmotes()) do
        own[id] = true
    end
    local chosen = stored ~= "" and json.decode(stored) or {}
    for _, id in ipairs(chosen) do
        if not own[id] then
            chosen = {}
        end
    end
    return #chosen > 0 and chosen or ids(Http.InitInfo.userExpression.choiceExpressionList)
end

function Choice.SetEmotes(chosen)
    Preferences.SetString(EMOTES, json.encode(chosen))
end

function Choice.Mode()
    return Preferences.GetString(MODE, "computer")
end

function Choice.SetMode(mode)
    Preferences.SetString(MODE, mode)
end

return Choice
