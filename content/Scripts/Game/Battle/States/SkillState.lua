-- A skill or a perk acts. It tells by itself when the board may settle; one with several parts is called again afterwards.
local Battle = require("Game/Battle/Battle")
local Replay = require("Game/Battle/Replay")
local SkillPace = require("Game/Battle/SkillPace")
local Skill = require("Game/Battle/States/BaseState").extend()

function Skill:Run()
    self:BePatient()
    Battle.isMoveOpen = true
    local hud, owner = Battle.Hud(self.agent), self.agent.FsmOwner
    if hud and Battle.IsOwnTurn() and owner.CurStateName == "PerksState" then
        -- A second press on its button takes the perk back.
        hud:OpenUIInput()
    end
    if owner.PreStateName ~= "CheckInputState" then
        -- What acts again after a later move fills no energy and brings no moves, like the skill itself.
        self.level.IsExtraMoveAvailable, Battle.Net().IsEnergyAvailable = false, false
        -- The slot empties itself, or holds the part after next.
        Battle.Raise("OnContinueSkill")
    end
    self:FollowOperations()
end

-- A choice that the other side made for its skill must not be taken before the skill waits for it.
function Skill:FollowOperations()
    local level, net = self.level, Battle.Net()
    while true do
        if not Battle.IsChoosing(self.agent) then
            -- The choice is made on both devices before anything moves.
            self:SetPace(self.agent.FsmOwner.CurStateName == "SkillState" and SkillPace[Battle.Sides().CardId] or 1)
        end
        local isAwaited = level.IsCardUpdateAvailable or level.IsPerksUpdateAvailable
        if Replay.IsOn() then
            if isAwaited or Battle.IsOwnTurn() and Battle.IsChoosing(self.agent) then
                Replay.Next(level)
            end
        elseif isAwaited and not Battle.IsOwnTurn() then
            net:HandleNextOperationData()
        end
        coroutine.yield(1)
    end
end

function Skill:OnStop()
    self:CloseButtons()
    getmetatable(Skill).OnStop(self)
end

return Skill
