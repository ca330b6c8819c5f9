-- The board gets what each turn brings, then the clock starts. Elements of the board may act first; they send "CheckInput" when they
-- are done.
local Battle = require("Game/Battle/Battle")
local Guests = require("Game/Battle/Modes/Guests")
local PreStart = require("Game/Battle/States/BaseState").extend()

local LONGEST_ENTRANCE, MOST_SHUFFLES = 10, 5
local Detect = CS.Vellaro.Match3.Utilities.DetectUtil

function PreStart:Run()
    require("Game/Battle/Modes/TurnModes").BeginTurn()
    require("Game/Battle/Covers").Lay(self.level, true)
    if Guests.Come(self.level) then
        self:Wait(Guests.ShowSeconds())
    end
    self:GiveMove()
    local hud = Battle.Hud(self.agent)
    if hud then
        self:ShowSide(hud)
    else
        Battle.Raise("OnStartCountDown", Battle.IsOwnTurn())
    end
    if Battle.Signals.OnPreStart ~= nil then
        self:BePatient()
        -- What comes in by itself costs nobody time.
        Battle.Raise("OnPauseTime")
        Battle.Raise("OnPreStart")
        self:Wait(LONGEST_ENTRANCE)
    end
    self:Send("CheckInput")
end

-- Nobody has looked at the board since it was first filled, and a guest can take the last move away.
function PreStart:GiveMove()
    for _ = 1, MOST_SHUFFLES do
        if Detect.DetectAvailableSwaps() then
            return
        end
        self:Wait(self.level:ShuffleItems(false, 0))
    end
end

-- A full energy bar is pointed out to the side that moves.
function PreStart:ShowSide(hud)
    if Battle.IsOwnTurn() then
        hud:ShowUserCountdown()
        hud:ShowUserActivate()
    else
        hud:ShowOtherCountdown()
        hud:ShowOtherActivate()
    end
end

return PreStart
