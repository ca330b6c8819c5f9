-- The clock starts. Elements of the board may act first; they send "CheckInput" when they are done.
local Battle = require("Game/Battle/Battle")
local PreStart = require("Game/Battle/States/BaseState").extend()

local LONGEST_ENTRANCE = 10

function PreStart:Run()
    local hud = Battle.Hud(self.agent)
    if not hud then
        Battle.Raise("OnStartCountDown", Battle.IsOwnTurn())
    elseif Battle.IsOwnTurn() then
        hud:ShowUserCountdown()
    else
        hud:ShowOtherCountdown()
    end
    if Battle.Signals.OnPreStart ~= nil then
        self:BePatient()
        Battle.Raise("OnPreStart")
        self:Wait(LONGEST_ENTRANCE)
    end
    self:Send("CheckInput")
end

return PreStart
