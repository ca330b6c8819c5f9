-- Answers the program's questions about battles outside their states.
local Battle = require("Game/Battle/Battle")

local BattleManager = {}
local manager = {}

function BattleManager.GetInstance()
    return manager
end

-- Selects the swap search that grades each swap by the largest shape it makes.
function manager:GetDetectFlag()
    return true
end

-- The server no longer knows the battle: back to the lobby.
function manager:OnHandleBattleTipQuit()
    CS.Vellaro.Match3.Match3Controller.Instance.LevelPresenter:Back2Main()
end

-- Two devices each know both scores. The server ends the battle on their reports; without one, each ends it itself.
function BattleManager.RefreshPlayerStatus()
    local user, op = Battle.Info.UserInfo, Battle.Info.OpInfo
    local socket = require("Game/Network/BattleSocket")
    if socket.IsOpen() then
        socket.Report(user.Score, op.Score, false)
        return
    elseif require("Game/Battle/Kinds").Now().isRound then
        return CS.Vellaro.Match3.Match3Controller.Instance.LevelPresenter:Settle(false, true, 0)
    end
    local result = CS.Vellaro.Match3.Datas.WBattleOverResult()
    result.myscore, result.oppositeScore, result.win = user.Score, op.Score, user.Score > op.Score
    result.wintype = user.Score == op.Score and Battle.DRAW or 0
    Battle.Info.EndInfo = result
    local ended = Battle.Net().OnEndBattle
    if ended ~= nil then
        ended(result)
    end
end

return BattleManager
