-- Pauses the battle while a side is disconnected, and counts down how long the other one has to wait. Short dropouts go
-- unnoticed.
local Battle = require("Game/Battle/Battle")
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local Absence = {}

local SECONDS_UNNOTICED = 2
-- Keyed by side: "User" or "Op".
local lost, shown = {}, {}

local function battle()
    local controller = CS.Vellaro.Match3.Match3Controller.Instance
    return controller and Battle.Hud(controller) and not controller:IsEndState() and controller.LevelPresenter or nil
end

function Absence.Begin(side, seconds)
    local absence = {}
    lost[side] = absence
    Tools:DOLateExec(SECONDS_UNNOTICED, function()
        local level = battle()
        if lost[side] == absence and level then
            shown[side] = true
            level["Show" .. side .. "TimeoutCountdown"](level, seconds - SECONDS_UNNOTICED)
        end
    end)
end

function Absence.End(side)
    lost[side] = nil
    local level = battle()
    if shown[side] and level then
        level["Stop" .. side .. "TimeoutCountdown"](level, true)
    end
    shown[side] = nil
end

-- Nobody has to wait any more when a battle begins or ends.
function Absence.Clear()
    Absence.End("Op")
    Absence.End("User")
end

-- Neither side can come back. Returns false when no battle is being played.
function Absence.GiveUp()
    local level = battle()
    if level == nil then
        return false
    end
    Absence.Clear()
    Battle.Raise("OnStopTime")
    -- Whoever has finished the battle isn't asked on top whether to wait for the result.
    Battle.isAsking = true
    private(level):ClearCallbacks()
    Tools:OpenTip("missed.title", "missed.gone", "error.find.failed.btn", function() level:Back2Main() end)
    return true
end

return Absence
