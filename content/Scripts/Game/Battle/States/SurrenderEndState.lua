-- The result is in: the board shows who has won, then the score is settled on screen.
local Battle = require("Game/Battle/Battle")
local Kinds = require("Game/Battle/Kinds")
local SurrenderEnd = require("Game/Battle/States/BaseState").extend()

local SECONDS_OF_BOUNCE = 0.5

function SurrenderEnd:Run()
    self:BePatient()
    Battle.Info.IsInBattle = false
    self.agent:QuitBattle()
    self.agent:StopCheckInput()
    Battle.Raise("OnStopTime")
    local user, op, result = Battle.Info.UserInfo, Battle.Info.OpInfo, Battle.Info.EndInfo
    if result ~= nil then
        user.IsWin, self.level.IsResultRecv = result.win, true
        -- Whoever was away hasn't seen all points come.
        user.Score, op.Score = math.max(user.Score, result.myscore), math.max(op.Score, result.oppositeScore)
    end
    Kinds.End()
    local hud, effects = Battle.Hud(self.agent), self.level.FXPresenter
    CS.Vellaro.Match3.Managers.MobileTaskManager.Instance:CloseAll()
    if hud then
        hud._systemBtnView:CloseWindows()
        hud:BrightenRoles()
        if hud.RoundTipView.isPlayingAni then
            hud:EndRoundTip(nil)
        end
        if Battle.hasRivalLeft and not Kinds.Now().isShared then
            self:WaitFor(function(done) hud:ShowOpGiveUp(done) end)
        end
    end
    -- The end already takes a long step.
    self:Wait(0)
    self:ColourBoard(user.IsWin)
    if user.IsWin and Battle.Alive(effects) then
        effects:ShowConffeti(CS.System.Numerics.Vector3(0, 0, 0))
    end
    if hud then
        self:PreparePictures(hud)
        -- The result opens by itself eventually, whatever happens before.
        hud:ShowMatchOverAni()
        self:SettleRoles(hud, user.IsWin)
        -- Points may still have been in flight when a side gave up.
        self:Wait(Kinds.Now().cheer or 1)
        CS.Vellaro.Match3.Managers.MobileTaskManager.Instance:CloseAll()
        hud.UserView:ApplyScore()
        hud.OtherView:ApplyScore()
        self:ShowOutcome(hud)
    end
end

-- The cheering leaves time to decode the pictures of what follows.
function SurrenderEnd:PreparePictures(hud)
    local user, op = Battle.Info.UserInfo, Battle.Info.OpInfo
    local tip = hud.Object:GetComponentInChildren(CS.Vellaro.Match3.Views.UIMatchOverTip, true)
    if Battle.Alive(tip) and not Kinds.Stars() then
        tip:InitCardView(user.CardId, user.SkinId, op.CardId, op.SkinId)
        CS.Orrin.Graphics.Anticipate(tip.Object)
    end
    local result = hud.Object:GetComponentInChildren(CS.Vellaro.Match3.Views.UIResultView, true)
    if Battle.Alive(result) then
        result:CallLua("Prepare")
    end
end

function SurrenderEnd:SettleRoles(hud, isWin)
    if Kinds.Now().isShared then
        for _, role in ipairs(Battle.Roles(self.agent)) do
            role.Role:PlayAnim(isWin and "win" or "lose", isWin)
        end
    elseif not Battle.IsDraw() then
        hud:SettleRoles(isWin)
    end
end

-- The two characters' cards face each other; a tap continues.
function SurrenderEnd:ShowOutcome(hud)
    local user, op = Battle.Info.UserInfo, Battle.Info.OpInfo
    local tip = hud.Object:GetComponentInChildren(CS.Vellaro.Match3.Views.UIMatchOverTip, true)
    if not Battle.Alive(tip) or Kinds.Stars() then
        return Battle.Raise("OnOpenResult")
    end
    tip:Init()
    local outcome = Battle.IsDraw() and "draw" or user.IsWin and "win" or "lose"
    tip.Object:Find("cards/banner/title"):GetComponent(CS.Orrin.Label).Text =
        CS.Vellaro.Tools.TansyTools.Instance:GetLocalizedString("battle.result." .. outcome)
    if outcome == "draw" then
        tip:ShowDraw(user.CardId, user.SkinId, op.CardId, op.SkinId)
    else
        tip:ShowMatchOverTip(user.CardId, user.SkinId, op.CardId, op.SkinId, user.IsWin)
    end
    Battle.Raise("OnLowerMusic")
    Battle.Raise("OnPlayAudio", outcome == "lose" and "VS_end" or "VS_MatchOver")
    self:WaitUntil(function() return not tip._continue.Object.ActiveSelf end)
    tip:Close()
end

-- The player's colour spreads from the middle, the rival's comes in from a corner. After a draw, the board takes neither: its
-- columns bounce in turn, there and back.
function SurrenderEnd:ColourBoard(isWin)
    local Match3, Tools = CS.Vellaro.Match3, CS.Vellaro.Tools.TansyTools.Instance
    if Battle.IsDraw() then
        self.cells:CompressCells()
        return Tools:DOLateExec(SECONDS_OF_BOUNCE, self.cells.Object, function() self.cells:CompressCellsReverse() end)
    end
    local colour = isWin == Battle.Net().IsLeader and Match3.ColorType.Color1 or Match3.ColorType.Color2
    local sweep = isWin and "IEChangeAllCellCircle" or "IEChangeAllCellToItem"
    Tools:StartIE(self.cells[sweep](self.cells, Match3.ItemType.NormalColor, colour))
end

return SurrenderEnd
