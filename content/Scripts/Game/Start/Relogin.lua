-- Logs the player in again and opens the lobby.
local Relogin = require("ZEPHLua/Utility/Class").extend()

function Relogin:DoStart()
    require("Game/Lobby/Search").Close()
    CS.Vellaro.Tools.VLSceneManager.CurSceneName = "ReloadMainLoading"
    require("Game/Start/Start").LogIn(function()
        require("Game/Lobby/Lobby").Open("ReloadMainLoading")
    end)
end

return Relogin
