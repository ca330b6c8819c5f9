-- The side whose turn it is may move, use its card or a perk. Operations of the other device or the computer arrive in the
-- battle service's queue and are handled one by one.
local Battle = require("Game/Battle/Battle")
local Computer = require("Game/Battle/Computer")
local MoveTip = require("Game/Battle/MoveTip")
local Replay = require("Game/Battle/Replay")
local Message = require("Game/Network/Messages/BattleMessage")
local Tools = CS.Vellaro.Tools.TansyTools.Instance
local CheckInput = require("Game/Battle/States/BaseState").extend { pace = 1 }

-- An operation that the board refuses raises no event.
local LONGEST_OPERATION = 1

local SECONDS_TO_READ = 2

function CheckInput:Run()
    self:BePatient()
    require("Game/Battle/Modes/TurnModes").AwaitMove()
    local level, net = self.level, Battle.Net()
    -- Skills and perks switch these off, and nothing else switches them back on.
    level.IsExtraMoveAvailable, level.IsUnusualItemScoreAvailable, net.IsEnergyAvailable = true, true, true
    if not self:IsPlayers() then
        self:FollowOperations()
    end
    if self:IsPlayers() then
        self:AwaitPlayer()
    end
    self:Send("Timeup")
end

-- A replay of the player's own turn can end in the middle of it, and the player goes on from there.
function CheckInput:IsPlayers()
    return Battle.IsOwnTurn() and not Replay.IsOn()
end

function CheckInput:AwaitPlayer()
    local level = self.level
    self:OpenInput()
    local function isOver() return level.IsTimeup or Message.IsTurnUsedUp() end
    while not self:WaitUntil(isOver, MoveTip.PATIENCE) do
        MoveTip.Show(level)
        if self:WaitUntil(isOver, MoveTip.SECONDS) then
            break
        end
        MoveTip.Hide()
    end
    if not level.IsTimeup then
        self:EndFullTurn()
    end
end

-- As if the time had run out.
function CheckInput:EndFullTurn()
    Tools:OpenTextTip(Tools:GetLocalizedString("battle.turn.full"), nil)
    Battle.Raise("OnStopTime")
    self.level.IsTurnFull = true
    if not self.level.IsImmediateTimeUp then
        Battle.Raise("OnShowTimeup")
    end
    self:Wait(SECONDS_TO_READ)
    Battle.Raise("OnTrueTimeup")
end

-- Nothing new may start between the last second and the end of the turn: a skill waiting for a cell would wait forever.
function CheckInput:OpenInput()
    local level, hud = self.level, Battle.Hud(self.agent)
    if not level.IsImmediateTimeUp then
        if hud then
            hud:OpenUIInput()
        end
        self.agent:StartCheckInput()
        Battle.Raise("OnCheckInput")
    end
    level:BrightenElements()
    level:CheckContinueTime()
end

function CheckInput:FollowOperations()
    local level, net = self.level, Battle.Net()
    self.agent:StopCheckInput()
    level:BrightenElements()
    level:CheckContinueTime()
    local function isTimeup() return level.IsTimeup end
    while not isTimeup() and not self:IsPlayers() do
        -- The banner says first that the time is up, and a skill that found nothing to do has to end, or the board ignores a move.
        local isReady = not level.IsImmediateTimeUp and not Battle.IsActing(self.agent)
        local isTaken = isReady and Replay.Next(level)
        if isReady and not isTaken then
            if net.IsLocalAI and not Battle.IsOwnTurn() and net:GetNextOperationData() == nil then
                Computer.Decide(self)
            end
            isTaken = level:TakeOperation()
        end
        if isTaken then
            self:WaitUntil(isTimeup, LONGEST_OPERATION)
        else
            coroutine.yield(1)
        end
    end
end

-- Perks and skills can only start from this state, so their buttons are disabled outside it.
function CheckInput:OnStop()
    self:CloseButtons()
    MoveTip.Hide()
    self.agent:StopCheckInput()
    getmetatable(CheckInput).OnStop(self)
end

return CheckInput
