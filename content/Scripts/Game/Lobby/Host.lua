-- For players who have joined another computer's server, which may be switched off at any time.
local Orrin, Tools = CS.Orrin, CS.Vellaro.Tools.TansyTools.Instance
local Settings = CS.Vellaro.Extensions.VLBuildSettings

local Host = {}
-- The scene in which the player has been told and hasn't answered yet.
local told

function Host.IsElsewhere()
    return Settings.JoinedServer ~= ""
end

-- It doesn't answer: the player can wait for it or go home.
function Host.TellGone()
    local scene = Orrin.Scenes.Active
    if told == scene then
        return
    end
    told = scene
    Tools:OpenTipWithTwoBtn("connection.error.problem.tittle", "connection.host.gone", "connection.error.problem.btn", function() told = nil end,
        "home.quit.yes", Orrin.App.Quit)
end

return Host
