-- Kinds of battle: the scene with their screen, and where their course differs from the usual one.
--   isAlone      nobody moves but the player
--   isShared     the points of both sides count together
--   isCharged    the skill is ready at the beginning of each turn
--   isRound      one of the tournament
--   hasComputer  the rival is always the computer
--   cheer        seconds that the winner has before the result covers the screen, where there is more to see than usual
--   stars        points for one, two and three stars on a day without a rule
local Battle = require("Game/Battle/Battle")
local BattleType = CS.Vellaro.Match3.Datas.BattleType

local USUAL = { scene = "Match3" }
local KINDS = {
    { type = BattleType.SoloMode, scene = "MatchSolo", isAlone = true, stars = { 100, 170, 260 } },
    { type = BattleType.RumbleMode, scene = "MatchRumble", isCharged = true },
    { type = BattleType.TournamentMode, scene = "Match3", isRound = true, hasComputer = true },
    { type = BattleType.BoxingMode, scene = "MatchRing", hasComputer = true, cheer = 2.6 },
    { type = BattleType.TeamSoloMode, scene = "MatchTeamSolo", isShared = true, stars = { 130, 180, 240 } },
}

-- What each side of a charged battle gets on top, two a day.
local GIFTS = { 203, 205, 207, 210, 211, 212 }
local MS_A_DAY = 86400000

-- `next`: the kind that begins as soon as the lobby is there again, when the player wants one more.
local Kinds = { GIFTS = GIFTS, next = nil }

local function state()
    return CS.Vellaro.Match3.Managers.ConfigStateManager.Instance
end

function Kinds.Now()
    local now = state().BattleType
    for _, kind in ipairs(KINDS) do
        if kind.type == now then
            return kind
        end
    end
    return USUAL
end

-- The event's window in which the battle was chosen, to go on there.
function Kinds.Window()
    local now = state().BattleType
    return now == BattleType.TournamentMode and "Tournament" or now == BattleType.TimeLimitedRankMode and "TimeRank" or nil
end

function Kinds.Begin(type)
    state().BattleType = type or BattleType.NormalMode
end

-- What the lobby can still ask about the battle.
function Kinds.End()
    local Results, user = CS.Vellaro.Match3.Managers.BattleResultType, Battle.Info.UserInfo
    state().BattleResultType = Battle.IsDraw() and Results.None or user.IsWin and Results.Win or Results.Lose
    state():RecordPlayersResult(user, Battle.Info.OpInfo)
end

-- A rule that makes points easier makes its stars dearer.
function Kinds.Stars()
    local percent = 100
    for _, rule in ipairs(require("Game/Battle/Rules").OfBattle()) do
        percent = percent * rule.par // 100
    end
    local stars = {}
    for i, points in ipairs(Kinds.Now().stars) do
        stars[i] = points * percent // 100
    end
    return stars
end

-- Before a side's first turn and each later one.
function Kinds.Prepare(agent)
    if not Kinds.Now().isCharged then
        return
    end
    local side, hud = Battle.Sides(), Battle.Hud(agent)
    side.Energy = side.MaxEnergy
    if hud then
        (Battle.IsOwnTurn() and hud.UserView or hud.OtherView):UpdateEnergy(side.Energy)
    end
    if Battle.Info.GenInfo.Round == 1 and Battle.Alive(agent.PerksPresenter) then
        local day = Battle.Info.InitInfo.systemTime // MS_A_DAY
        for place = 1, 2 do
            agent.PerksPresenter:CreatePerksByPerksId(place, GIFTS[(day + place - 1) % #GIFTS + 1])
        end
    end
end

return Kinds
