-- A skill or perk acts. It signals when the board may settle; if it has several parts, it is called again afterwards.
local Battle = require("Game/Battle/Battle")
local Replay = require("Game/Battle/Replay")
local SkillPace = require("Game/Battle/SkillPace")
local Match3 = CS.Vellaro.Match3
local Message = require("Game/Network/Messages/BattleMessage")
local CustomDataType = Match3.Datas.CustomDataType
local Skill = require("Game/Battle/States/BaseState").extend()

function Skill:IsUpToPower()
    return true
end

function Skill:Run()
    Battle.isMoveOpen = true
    local hud, owner = Battle.Hud(self.agent), self.agent.FsmOwner
    if hud and Battle.IsOwnTurn() and owner.CurStateName == "PerksState" and Battle.IsChoosing(self.agent) then
        -- A second press on its button cancels the perk.
        hud:OpenUIInput()
    end
    if owner.PreStateName ~= "CheckInputState" then
        -- Parts that act after a later move fill no energy and earn no moves, like the skill itself.
        self.level.IsExtraMoveAvailable, Battle.Net().IsEnergyAvailable = false, false
        -- The slot clears itself, or then holds the part after this one.
        Battle.Raise("OnContinueSkill")
    end
    self:FollowOperations()
end

function Skill:IsAwaitingTouch()
    return Battle.IsOwnTurn() and self.agent.IsAwaitingTouch and Match3.InputManager.Instance.IsInputAvailable
end

-- Whether the other side has changed its mind. While its skill opens, this counts at once; later, only between its choices.
function Skill:IsTakenBack()
    local next = Battle.IsChoosing(self.agent) and Battle.Net():GetNextOperationData()
    return next and (next.DataType == CustomDataType.CancelCard or next.DataType == CustomDataType.CancelPerks)
end

-- A choice must not be handled before the skill is waiting for it.
function Skill:FollowOperations()
    local level, isOpening = self.level, true
    while true do
        if not Battle.IsChoosing(self.agent) then
            -- The choice is made on both devices before anything moves.
            self:SetPace(self.agent.FsmOwner.CurStateName == "SkillState" and SkillPace[Battle.Sides().CardId] or 1)
        end
        local isAwaited = level.IsCardUpdateAvailable or level.IsPerksUpdateAvailable
        self.isPatient = isAwaited or Battle.IsChoosing(self.agent)
        local isReplayed = Replay.IsOn() and (isAwaited or self:IsAwaitingTouch()) and Replay.Next(level)
        isOpening = isOpening and not isAwaited
        if not isReplayed and not Battle.IsOwnTurn() and (isAwaited or isOpening and self:IsTakenBack()) then
            level:TakeOperation()
        end
        -- A skill can take any number of swaps that slide back.
        if not Replay.IsOn() and not level.IsImmediateTimeUp and self:IsAwaitingTouch() and Message.IsTurnUsedUp() then
            level.IsTurnFull = true
            Battle.Raise("OnShowTimeup")
        end
        coroutine.yield(1)
    end
end

function Skill:OnStop()
    self:CloseButtons()
    getmetatable(Skill).OnStop(self)
end

return Skill
