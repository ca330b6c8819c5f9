-- A practice battle that plays itself, to look at: `./play --script Game/Battle/Watch`.
local Practice = require("Game/Battle/Practice")
local Battle = require("Game/Battle/Battle")
local Computer = require("Game/Battle/Computer")
local Match3 = CS.Vellaro.Match3
local SECONDS_BETWEEN_MOVES = 1.5

local function act()
    local battle, input = Match3.Match3Controller.Instance, Match3.InputManager.Instance
    if not Battle.Alive(battle) or not Battle.Alive(input) or not input.IsInputAvailable or not Battle.IsOwnTurn() then
        return
    end
    local level, user = battle.LevelPresenter, Battle.Info.UserInfo
    local move = Computer.Rank()[1]
    if battle.FsmOwner.CurStateName == "SkillState" then
        -- The skill waits for a cell.
        input.OnDown(level:GetGrid(3, 3).transform)
    elseif user.Energy == user.MaxEnergy then
        level:Card(user.UserId)
    elseif move then
        input.OnSwipe(level:GetGrid(move[1], move[2]).transform, level:GetGrid(move[3], move[4]).transform)
    end
end

CS.Vellaro.Tools.TansyTools.Instance:DOLoopExec(SECONDS_BETWEEN_MOVES, act, false)

return Practice
