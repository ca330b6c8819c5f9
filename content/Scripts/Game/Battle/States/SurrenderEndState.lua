-- The result is there: the board turns into the winner's, then the score is settled on screen.
local Battle = require("Game/Battle/Battle")
local SurrenderEnd = require("Game/Battle/States/BaseState").extend()

function SurrenderEnd:Run()
    self:BePatient()
    Battle.Info.IsInBattle = false
    self.agent:QuitBattle()
    self.agent:StopCheckInput()
    Battle.Raise("OnStopTime")
    local user, result = Battle.Info.UserInfo, Battle.Info.EndInfo
    if result ~= nil then
        user.IsWin = result.win
    end
    local hud, effects = Battle.Hud(self.agent), self.level.FXPresenter
    if hud then
        hud:BrightenRoles()
        if hud.RoundTipView.isPlayingAni then
            hud:EndRoundTip(nil)
        end
        if Battle.hasRivalLeft then
            self:WaitFor(function(done) hud:ShowOpGiveUp(done) end)
        end
    end
    self:ColourBoard(user.IsWin)
    if user.IsWin and Battle.Alive(effects) then
        effects:ShowConffeti(CS.System.Numerics.Vector3(0, 0, 0))
    end
    if hud then
        hud:ShowMatchOverAni()
        if not Battle.IsDraw() then
            hud:SettleRoles(user.IsWin)
        end
        -- Points were still on their way when a side gave up.
        self:Wait(1)
        hud.UserView:ApplyScore()
        hud.OtherView:ApplyScore()
    end
end

-- Purple belongs to nobody.
function SurrenderEnd:ColourBoard(isWin)
    local Match3 = CS.Vellaro.Match3
    local winner = isWin == Battle.Net().IsLeader and Match3.ColorType.Color1 or Match3.ColorType.Color2
    local colour = Battle.IsDraw() and Match3.ColorType.Color5 or winner
    CS.Vellaro.Tools.TansyTools.Instance:StartIE(self.cells:IEChangeAllCellCircle(Match3.ItemType.NormalColor, colour))
end

return SurrenderEnd
