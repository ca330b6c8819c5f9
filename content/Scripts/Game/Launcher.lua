-- The first module: native code starts it with the program's configuration and the entry service's reply, both as JSON.
require("Game/ScriptManagers")

local Launcher = {}

function Launcher.DoStart(appConfig, entryReply)
    local json = require("rapidjson")
    require("Game/Start/Start").Begin(json.decode(appConfig), json.decode(entryReply))
end

function Launcher.DoUpdate() end

function Launcher.DoLateUpdate() end

function Launcher.DoDestroy() end

return Launcher
