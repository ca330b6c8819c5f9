-- What the player has unlocked, by the table unlock_config.
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance
local Stored = Match3.Services.PersistentService.Instance
local rows = require("Game/Config/unlock_config")

local Unlock = {}

-- The number of trophies that unlocks it.
function Unlock.At(name)
    return rows[name] or error("unlock_config has no " .. name, 2)
end

function Unlock.IsOpen(name)
    for _, row in ipairs(rows) do
        if row.name == name then
            return Http.LoginResult.team.max_cup >= row.cups and Stored:LoadTutorialLevel() >= (row.lesson or 0)
        end
    end
    error("unlock_config has no " .. name, 2)
end

return Unlock
