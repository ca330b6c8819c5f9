-- Kinds of battle: their scene, and where they differ from the usual course.
--   isAlone      only the player moves
--   isShared     the points of both sides count together
--   isCharged    the skill is ready at the start of each turn
--   isRound      a round of the tournament
--   hasComputer  the rival is always the computer
--   name         the text key of its name, where players choose it
--   cheer        seconds to celebrate before the result covers the screen, where there is more to see than usual
local Battle = require("Game/Battle/Battle")
local BattleType = CS.Vellaro.Match3.Datas.BattleType

local USUAL = { scene = "Match3" }
local KINDS = {
    { type = BattleType.SoloMode, scene = "MatchSolo", isAlone = true },
    { type = BattleType.RumbleMode, scene = "MatchRumble", isCharged = true, name = "home.rumble" },
    { type = BattleType.TournamentMode, scene = "Match3", isRound = true, hasComputer = true },
    { type = BattleType.BoxingMode, scene = "MatchRing", hasComputer = true, cheer = 2.6 },
    { type = BattleType.TeamSoloMode, scene = "MatchTeamSolo", isShared = true },
}

-- Extra perks for each side of a charged battle, two a day.
local GIFTS = { 203, 205, 207, 210, 211, 212 }
local MS_A_DAY = 86400000

-- `next`: the kind to start as soon as the lobby is back, if the player wants another battle.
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

-- The text key of a kind's name, by the number that servers use; nil for the usual kind.
function Kinds.NameOf(number)
    for _, kind in ipairs(KINDS) do
        if kind.type.Value == number then
            return kind.name
        end
    end
end

-- The event window that the battle was started from, to return to it.
function Kinds.Window()
    local now = state().BattleType
    return now == BattleType.TournamentMode and "Tournament" or now == BattleType.TimeLimitedRankMode and "TimeRank" or nil
end

function Kinds.Begin(type)
    state().BattleType = type or BattleType.NormalMode
end

-- Records what the lobby may still ask about the battle.
function Kinds.End()
    local Results, user = CS.Vellaro.Match3.Managers.BattleResultType, Battle.Info.UserInfo
    state().BattleResultType = Battle.IsDraw() and Results.None or user.IsWin and Results.Win or Results.Lose
    state():RecordPlayersResult(user, Battle.Info.OpInfo)
end

-- The points needed for each star on a day without a rule; nil where the rival's score decides.
function Kinds.Goals()
    for _, kind in ipairs(require("Game/Config/kind_config")) do
        if BattleType[kind.type] == state().BattleType then
            local goals = {}
            for points in kind.stars:gmatch("%d+") do
                goals[#goals + 1] = tonumber(points)
            end
            return goals
        end
    end
end

-- The points needed for each star in this battle, or nil. They come from the server, which knows how rules change them.
function Kinds.Stars()
    local goals, stars = Battle.Info.InitInfo.goals, {}
    for i = 0, goals and goals.Count - 1 or -1 do
        stars[i + 1] = goals[i]
    end
    return #stars > 0 and stars or nil
end

-- Runs before every turn of a side, including the first.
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
