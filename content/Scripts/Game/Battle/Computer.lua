-- The computer opponent. It sees the same graded swaps as everybody, thinks for as long as a person would, and overlooks good
-- moves the more often the easier it is to be. Its choices come from a generator of its own, so that the board's draws stay as
-- they are and the same battle can be met again.
local Battle = require("Game/Battle/Battle")
local Match3 = CS.Vellaro.Match3
local Detect, ComboType = Match3.Utilities.DetectUtil, Match3.ComboType

local Computer = {}

local MOVE, PERKS = 2, 4
local HARDEST = 20
local TELEPORT = 206

-- What a swap is worth by the shape it makes.
local WORTH = {
    [ComboType.Line3H] = 30, [ComboType.Line3V] = 30, [ComboType.Line4H] = 70, [ComboType.Line4V] = 70, [ComboType.Bomb5T] = 110,
    [ComboType.Bomb5L] = 110, [ComboType.Line5H] = 160, [ComboType.Line5V] = 160, [ComboType.SingleSpecial] = 140,
}

-- And each of its pieces that fills the side's energy.
local ENERGY = 12

-- Battle modes and elements that value a swap by their own rule.
local ADVISERS = {
    "OnModeArcadeSlash", "OnModeBombing", "OnModeBoosted", "OnModeBountyHunter", "OnModeButterflyEffect", "OnModeColorBoom",
    "OnModeColumnMania", "OnModeCrushDown", "OnModeExtraMove", "OnModeGreenBest", "OnModeLadderColumns", "OnModeLaserMatches",
    "OnModeLightningRounds", "OnModeMovesMultiplier", "OnModeRampUp", "OnModeRedDanger", "OnModeScoreLadder", "OnModeScoreMarket",
    "OnModeShareEnergy", "OnModeVerticalMultiple", "OnUnusualRainbow", "OnUnusualTreasure",
}

function Computer.Begin()
    Computer.state = Battle.Info.InitInfo.random % 2147483646 + 1
end

local function roll()
    Computer.state = Computer.state * 48271 % 2147483647
    return Computer.state / 2147483647
end

-- From 0, the easiest, to 1.
local function skill()
    return math.min(HARDEST, Battle.Info.InitInfo.robotLevel) / HARDEST
end

-- The colour that fills the moving side's energy; none when it is full.
local function hunger()
    local side = Battle.Sides()
    if side.Energy < side.MaxEnergy then
        return Battle.IsOwnTurn() == Battle.Net().IsLeader and Match3.ColorType.Color1 or Match3.ColorType.Color2
    end
end

local function worthOf(combo, advisers, wanted)
    local worth = WORTH[combo.ComboType] or 0
    local moved = combo.MovedCell.MatchItem
    if wanted and moved ~= nil and moved.ColorType == wanted then
        worth = worth + ENERGY * combo.ComboCells.Count
    end
    for _, name in ipairs(advisers) do
        worth = worth + Battle.Raise(name, combo)
    end
    return worth
end

-- The swaps, best first; equal ones in the order in which they were found.
function Computer.Rank()
    local advisers, ranked, wanted = {}, {}, hunger()
    for _, name in ipairs(ADVISERS) do
        if Battle.Signals[name] ~= nil then
            advisers[#advisers + 1] = name
        end
    end
    for i, combo in ipairs(Detect.DetectPossibleSwaps()) do
        local from, to = combo.MovedCell, combo.NativeCell
        ranked[#ranked + 1] = { from.X, from.Y, to.X, to.Y, worth = worthOf(combo, advisers, wanted), place = i }
    end
    table.sort(ranked, function(a, b)
        if a.worth ~= b.worth then
            return a.worth > b.worth
        end
        return a.place < b.place
    end)
    return ranked
end

-- Goes down the list from the best; each move is seen or overlooked.
function Computer.Choose(config)
    local ranked = Computer.Rank()
    local chance = config.AILevelRatio + config.AIComboRatio * skill()
    for i = 1, math.min(#ranked, config.AIComboMaxParam) do
        if roll() < chance then
            return ranked[i]
        end
    end
    return ranked[1 + math.floor(roll() * #ranked)]
end

local function think(state, config)
    local seconds = config.AILevelParam3 - config.AILevelParam4 * skill() * HARDEST
    state:Wait(math.max(config.AILevelParam2, seconds) * (0.7 + 0.6 * roll()))
end

-- A full energy bar is used at once by a good player and some moves later by others.
local function useCard(state)
    local side, cards = Battle.Info.OpInfo, state.agent.CardPresenter
    if side.MaxEnergy <= 0 or side.Energy ~= side.MaxEnergy or not Battle.Alive(cards) or not Battle.Alive(cards.OpRole)
        or roll() > 0.4 + 0.6 * skill() then
        return false
    end
    state.level:Card(side.UserId)
    return true
end

-- Perks that ask for a second choice are left to people.
local function usePerk(state, config)
    local perks, stored = state.agent.PerksPresenter, state.level.BattleStoredData
    if not Battle.Alive(perks) or roll() > 0.15 * skill() then
        return false
    end
    for _, view in ipairs(perks.OpPerks) do
        local isUsed = stored["IsOtherPerks" .. view.PerksIndex .. "Used"]
        if not isUsed and view.PerksId ~= TELEPORT and view:CheckAIInput() then
            view:GetAIInput()
            Battle.Net():HandlePreCustomData(PERKS, view.PerksId, view.PerksIndex, 0, 0)
            return true
        end
    end
    return false
end

-- Thinks, then acts as another device would: through the battle service's queue.
function Computer.Decide(state)
    local config = state.agent.BattleConfig
    think(state, config)
    if state.level.IsTimeup then
        return
    end
    if useCard(state) then
        -- The skill has taken the battle to another state; this one ends here.
        return coroutine.yield(1)
    end
    if usePerk(state, config) then
        return
    end
    local move = Computer.Choose(config)
    if move then
        Battle.Net():HandlePreCustomData(MOVE, table.unpack(move, 1, 4))
    end
end

return Computer
