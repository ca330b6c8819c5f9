-- What the free perks share: their button, the dark board while one works, and how a use begins, ends or is taken back. The
-- native view hands each of its operations to the function of the same name here, and reads the capitalised values.
local Battle = require("Game/Battle/Battle")
local Match3 = CS.Vellaro.Match3
local Click = Match3.Types.PerksBtnClickType
local Tween = CS.Orrin.Tween
local Vector2, Vector3 = CS.System.Numerics.Vector2, CS.System.Numerics.Vector3

local CLICKED_AFTER = 0.4

-- A perk of one `kind` with its `sound`; the first click uses it, and a second one takes the use back where `isTakenBack` says so.
local FreePerk = require("ZEPHLua/Utility/Class").extend { uses = 0 }

function FreePerk:Init(isSelf, index)
    self.battle = Match3.Match3Controller.Instance
    self.level = self.battle.LevelPresenter
    self.selfBehaviour.IsSelf = isSelf
    self.PerksId, self.PerksIndex, self.ClickState = self._perksId, index, Click.NonClicked
    self.Btn, self.Anim, self.IconImg, self.BlueIcon, self.RedIcon = self._btn, self._anim, self._iconImg, self._blueIcon, self._redIcon
    self.IsExecuting, self.IsInProgress, self.IsCancelAvailable = false, false, false
    self.isSelf = isSelf
    self.selfBehaviour:LoadAudios({ self.sound .. ".wav" })
    if Battle.Alive(self._anim) then
        self.home = self._anim.Transform.Parent
        self:Settle()
    end
    self:ShowLooks()
    if Battle.Alive(self._btn) then
        self._btn:add_Clicked(function() self:OnButton() end)
    end
    if Battle.Alive(self._tipText) then
        self._tipText.Object:SetActive(false)
    end
end

function FreePerk:ShowLooks()
    local loader = Match3.Managers.ConfigResourceLoader.Instance
    local kind = (self.isSelf and "Blue" or "Red") .. (self._isFree and "Free" or "Gold")
    local function show(image, sprite)
        if Battle.Alive(image) and sprite ~= nil then
            image.Sprite = sprite
        end
    end
    show(self._iconImg, self.isSelf and self._blueIcon or self._redIcon)
    show(Battle.Alive(self._btn) and self._btn:GetComponent(CS.Orrin.Image), loader:GetDefaultImage("PerksBack" .. kind))
    show(self._grayBtnImg, loader:GetDefaultImage("PerksGray" .. kind))
end

-- Button --------------------------------------------------------------------------------------------------------------

function FreePerk:OnButton()
    local view, current, hud = self.selfBehaviour, self:GetCurPerks(), Battle.Hud(self.battle)
    local isOther = Battle.Alive(current) and current ~= view
    if isOther or not self.battle.PerksPresenter:IsPerksAvailable(view, self.PerksIndex)
        or not self.isSelf or not Battle.IsOwnTurn() or not hud or not hud.IsUIInputAvailable then
        return
    end
    local net = Battle.Net()
    if self.IsCancelAvailable and self.ClickState == Click.Clicked then
        self:Tell("OnClick")
        net:SyncCancelPerks(self.PerksId, self.PerksIndex)
        return self:CancelPerks()
    end
    if self.ClickState ~= Click.NonClicked then
        return
    end
    self:SetCurPerks()
    self:Tell("OnClick")
    net:SyncPerks(self.PerksId, self.PerksIndex)
    self.ClickState = Click.Clicking
    self:ExecutePerks()
    self:Later(CLICKED_AFTER, function()
        if self.ClickState == Click.Clicking then
            self.ClickState = Click.Clicked
        end
    end)
end

function FreePerk:Tell(hook)
    local heard = self.selfBehaviour[hook]
    if heard ~= nil then
        heard(self.selfBehaviour)
    end
end

function FreePerk:GetCurPerks()
    return self.battle.PerksPresenter.CurPerks
end

function FreePerk:SetCurPerksImp(view)
    self.battle.PerksPresenter.CurPerks = view
end

function FreePerk:SetCurPerks()
    if self.isSelf and Battle.IsOwnTurn() then
        self:SetCurPerksImp(self.selfBehaviour)
    end
end

-- Course --------------------------------------------------------------------------------------------------------------

-- Calls later, unless the use has ended by then.
function FreePerk:Later(seconds, action)
    local use = self.uses
    CS.Vellaro.Tools.TansyTools.Instance:DOLateExec(seconds, self.gameObject, function()
        if use == self.uses then
            action()
        end
    end)
end

function FreePerk:ExecutePerks()
    self:Begin(false)
end

-- For scripts that give the effect away: no button takes part, and the battle's flow hears nothing.
function FreePerk:PassiveExecutePerks()
    self:Begin(true)
end

function FreePerk:Begin(isPassive)
    self.uses = self.uses + 1
    self.isPassive, self.IsExecuting = isPassive, true
    self.level.IsModeExtraMoveAvailable = false
    Battle.Raise("OnOpPerksNeedOperation", false)
    Match3.Managers.ConfigStateManager.Instance:UsePerks(self.kind)
    self.IsCancelAvailable = self.isTakenBack
    Battle.Raise(self.isTakenBack and "OnContinueTime" or "OnPauseTime")
    if not isPassive then
        Battle.Raise("OnPerks")
    end
    self:Play("Prepare")
    self.level:FadeShowMask(self._startDarkDuration)
    if Battle.Alive(self.battle.PerksPresenter.FrontParent) then
        self:SetParent(self.battle.PerksPresenter.FrontParent)
    end
    self:Work()
end

-- From here on the use is final.
function FreePerk:Confirm()
    self.IsCancelAvailable = false
    Battle.Raise("OnPauseTime")
    if not self.isPassive then
        self:Play("Confirm")
        self:Play("Unclickable")
    end
end

function FreePerk:FinishPerks()
    self.IsExecuting = false
    self.uses = self.uses + 1
    self:SetCurPerksImp(nil)
    self:Brighten()
    if not self.isPassive then
        self:Tell("OnFinish")
        Battle.Raise("OnFinish")
    end
end

function FreePerk:CancelPerks()
    self:Stop()
    if Battle.IsOwnTurn() then
        self:Input("StartCheckInput")
    end
    self:Brighten()
    if not self.isPassive then
        self:Play("Cancel")
        self:Play("Normal")
        self.ClickState = Click.NonClicked
        self:Tell("OnCancel")
        Battle.Raise("OnBack")
    end
    Battle.Raise("OnContinueTime")
end

function FreePerk:QuitPerks()
    if self.IsExecuting then
        self:Stop()
        self:Input("StopCheckInput")
    end
end

function FreePerk:Stop()
    self.uses = self.uses + 1
    self.IsExecuting, self.IsCancelAvailable = false, false
    self:SetCurPerksImp(nil)
    Match3.Managers.ConfigStateManager.Instance:FinishPerks()
    self:GiveInputBack()
    self.level:BindInputSwipe()
    self.level:BindInputSwipeDir()
end

-- Looks ---------------------------------------------------------------------------------------------------------------

function FreePerk:Play(trigger)
    if Battle.Alive(self._anim) then
        self._anim:SetTrigger(trigger)
    end
end

function FreePerk:SetParent(parent)
    if Battle.Alive(self._anim) then
        self._anim.Transform:SetParent(parent)
    end
end

-- In the middle of its place, which may have moved with the window meanwhile.
function FreePerk:Settle()
    local root = self._anim.Rect
    if root ~= nil then
        root.AnchoredPosition, root.LocalScale = Vector2(0, 0), Vector3(1, 1, 1)
    end
end

function FreePerk:GetPos()
    return Battle.Alive(self._anim) and self._anim.Transform.Position or Vector3(0, 0, 0)
end

function FreePerk:Brighten()
    self:FadeTip(0)
    self.level:FadeHideMask(self._startDarkDuration)
    CS.Vellaro.Tools.TansyTools.Instance:DOLateExec(self._startDarkDuration, self.gameObject, function()
        if not self.IsExecuting and Battle.Alive(self.home) then
            self:SetParent(self.home)
            self:Settle()
        end
    end)
end

-- The perk's own picture at work on the board.
function FreePerk:ShowSymbol(object, position)
    if Battle.Alive(object) and Battle.Alive(self._perksSymbol) then
        object.Transform.Position = position
        object:SetActive(true)
        self._perksSymbol:Play("Work")
    end
    Battle.Raise("OnPlayAudio", self.sound)
end

function FreePerk:FadeTip(alpha)
    local tip = self._tipText
    if not Battle.Alive(tip) or alpha == 0 and not tip.Object.ActiveSelf then
        return
    end
    local from = alpha == 0 and tip.Color.A or 0
    Tween.Kill(tip)
    tip.Object:SetActive(true)
    Tween.Value(from, alpha, self._tipFadeDuration, function(a) tip.Color = tip.Color:WithAlpha(a) end):SetTarget(tip):OnComplete(function()
        tip.Object:SetActive(alpha > 0)
    end)
end

-- Cells ---------------------------------------------------------------------------------------------------------------

function FreePerk:Input(action)
    local input = Match3.InputManager.Instance
    if Battle.Alive(input) then
        input[action](input)
        return input
    end
end

-- The side that moves shows the cell: by a tap here, or by what the other device sends.
function FreePerk:StartCheckingClick()
    if not Battle.IsOwnTurn() then
        Battle.Net().OnCellClick = function(data) self:OnNetClickCell(data) end
        return self:StartHandleOperationData()
    end
    local input = self:Input("StartCheckInput")
    if input then
        input.OnDown = function(place) self:OnClickCell(place) end
    end
end

function FreePerk:GiveInputBack()
    self.level:BindInputDown()
    self.level:BindNetCellClick()
    self:StopHandleOperationData()
end

function FreePerk:StartHandleOperationData()
    Battle.Raise("OnOpPerksNeedOperation", true)
end

function FreePerk:StopHandleOperationData()
    Battle.Raise("OnOpPerksNeedOperation", false)
end

function FreePerk:CheckAIInput()
    return false
end

function FreePerk:GetAIInput()
    return {}
end

return FreePerk
