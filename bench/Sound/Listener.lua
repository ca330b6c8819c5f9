-- Plays like a person who sometimes makes a wrong swap and once lets the time run out, and whose rival sends emotes.
local Person, Battle, Matches = require("Person"), require("Game/Battle/Battle"), require("Game/Battle/Matches")
local Match3 = CS.Vellaro.Match3

local WRONG, EMOTE = 0.1, 0.08

local SLEEPY_ROUND = 2

local Listener = {}

-- The first move counts as if it had already set off `chain` waves, as long chains are rare but have sounds of their own.
function Listener.Begin(chain)
    Listener.chain = chain
end

function Listener.Act(sight, roll)
    local battle, input = Match3.Match3Controller.Instance, Match3.InputManager.Instance
    if not Battle.Alive(battle) or not Battle.Alive(input) then
        return
    end
    local net = Battle.Net()
    if roll() < EMOTE and net.OnExpression then
        local emotes = Match3.Managers.ConfigResourceLoader.Instance.ExpressionConfigs
        -- The first emote is a picture for the lobby.
        net.OnExpression(emotes[1 + math.floor(roll() * (emotes.Count - 1))].id)
    end
    if roll() < WRONG and input.IsInputAvailable and Battle.IsOwnTurn() and not Battle.IsChoosing(battle) then
        local cells = battle.LevelPresenter.GridPresenter.ExistingCells
        local cell = cells[math.floor(roll() * cells.Count)]
        local other = cell.Right or cell.Left
        if other then
            return input.OnSwipe(cell.transform, other.transform)
        end
    end
    if Battle.Info.GenInfo.Round == SLEEPY_ROUND and Battle.IsOwnTurn() then
        return
    end
    if Listener.chain and input.IsInputAvailable and Battle.IsOwnTurn() then
        Matches.chain, Listener.chain = Listener.chain, nil
    end
    Person.Act(sight, roll)
end

return Listener
