-- Plays the player's own side through touch input, for watching and measuring battles.
local Battle = require("Game/Battle/Battle")
local Computer = require("Game/Battle/Computer")
local Match3 = CS.Vellaro.Match3

local Autopilot = {}

-- Their skills wait for a swap, not for a cell.
local SWAPPERS = { [113] = true }

-- A skill or a perk waits for a cell.
local function pickCell(level, input, roll)
    local cells = level.GridPresenter.ExistingCells
    input.OnDown(cells[math.floor(roll() * cells.Count)].transform)
end

local function usePerk(battle, roll)
    for _, perk in ipairs(battle.PerksPresenter.UserPerks) do
        if roll() < 0.2 and Battle.Alive(perk.Btn) and perk.Btn.CanPress and battle.PerksPresenter:IsPerksAvailable(perk, perk.PerksIndex) then
            perk.Btn:Click()
            return perk.IsExecuting
        end
    end
    return false
end

local function move(level, input, roll)
    local ranked = Computer.Rank()
    local choice = ranked[1 + math.floor(roll() * math.min(#ranked, 6))]
    if not choice then
        return
    end
    -- People don't think and move in the same step.
    CS.Vellaro.Tools.TansyTools.Instance:DOLateExec(0, function()
        if Battle.Alive(input) and input.IsInputAvailable then
            input.OnSwipe(level:GetGrid(choice[1], choice[2]).transform, level:GetGrid(choice[3], choice[4]).transform)
        end
    end)
end

-- Does the next thing, if there is one now. `roll` returns numbers from 0 to below 1.
function Autopilot.Act(roll)
    local battle, input = Match3.Match3Controller.Instance, Match3.InputManager.Instance
    if not Battle.Alive(battle) or not Battle.Alive(input) or not input.IsInputAvailable or not Battle.IsOwnTurn() then
        return
    end
    local level, user = battle.LevelPresenter, Battle.Info.UserInfo
    if Battle.IsChoosing(battle) then
        local choose = SWAPPERS[user.CardId] and battle.CardPresenter.UserRole.IsSkillActivating and move or pickCell
        choose(level, input, roll)
    elseif user.MaxEnergy > 0 and user.Energy == user.MaxEnergy and not battle.CardPresenter.UserRole.IsIdle then
        level:Card(user.UserId)
    elseif not usePerk(battle, roll) then
        move(level, input, roll)
    end
end

return Autopilot
