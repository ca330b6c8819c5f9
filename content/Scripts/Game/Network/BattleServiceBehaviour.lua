-- The battle service in a battle against another player: reports giving up, leaving and the time left to the server.
local Info = CS.Vellaro.Match3.Datas.BattleInfo
local NetService = CS.Vellaro.Match3.Services.NetService
local LevelPresenter = CS.Vellaro.Match3.Presenters.LevelPresenter
local BattleSocket = require("Game/Network/BattleSocket")
local BattleMessage = require("Game/Network/Messages/BattleMessage")

hotfix(NetService, "StopBattleWS", function(self)
    if self.IsNetwork then
        BattleSocket.Close()
    end
end)

hotfix(NetService, "SyncTimeLeft", function(_, timeLeft)
    BattleMessage.SendTimeLeft(timeLeft)
end)

hotfix(LevelPresenter, "HandleSurrender", function(self)
    original(LevelPresenter, "HandleSurrender")(self)
    if NetService.Instance.IsNetwork then
        BattleSocket.Report(Info.UserInfo.Score, Info.OpInfo.Score, true)
    elseif require("Game/Battle/Kinds").Now().isRound then
        self:Settle(true, false, 0)
    end
end)
