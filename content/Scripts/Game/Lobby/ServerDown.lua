-- While the server restarts, the player sees a countdown; when it ends, the game tries again by itself.
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance
local Orrin = CS.Orrin

local ServerDown = { CODE = 503 }
local waiting

local function askAgain()
    local asks = waiting
    waiting = nil
    -- Requests made in the lobby have already failed: a small one finds out whether the server is back.
    if #asks == 0 then
        require("Game/Lobby/News").Ask(function() end)
    end
    for _, ask in ipairs(asks) do
        ask()
    end
end

-- `ask`, if given, runs when it is time to try again.
function ServerDown.Wait(ask)
    local isOpen = waiting
    waiting = waiting or {}
    waiting[#waiting + 1] = ask
    if not isOpen then
        Configs:LoadServerDownResource(function(template)
            local view = Orrin.Templates.Instantiate(template)
            view:KeepAcrossScenes()
            local script = view:GetComponent(CS.ZEPHEngine.Lua.LuaObjectBehaviour)
            script:InitBinder()
            script.Table:Begin(askAgain)
        end)
    end
end

return ServerDown
