-- While the server is being restarted the player waits with a countdown, at whose end the game asks again by itself.
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance
local Orrin = CS.Orrin

local ServerDown = { CODE = 503 }
local view

-- `ask` asks again; without it a small question finds out whether the server is back.
function ServerDown.Wait(ask)
    if view and view:IsValid() then
        return
    end
    Configs:LoadServerDownResource(function(template)
        view = Orrin.Templates.Instantiate(template)
        local script = view:GetComponent(CS.ZEPHEngine.Lua.LuaObjectBehaviour)
        script:InitBinder()
        script.Table:Begin(ask or function() require("Game/Lobby/News").Ask(function() end) end)
    end)
end

return ServerDown
