-- The clock starts. Elements of the board may act first; they send "CheckInput" when they are done.
local Battle = require("Game/Battle/Battle")
local PreStart = require("Game/Battle/States/BaseState").extend()

local LONGEST_ENTRANCE = 10

function PreStart:Run()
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
