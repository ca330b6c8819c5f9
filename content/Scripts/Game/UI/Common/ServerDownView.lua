-- Counts down to the next attempt to reach the server. The button tries at once.
local Orrin, Tools = CS.Orrin, CS.Vellaro.Tools.TansyTools.Instance

local SECONDS = 10

local ServerDown = require("Game/UI/Base/View").extend()

function ServerDown:Begin(ask)
    self.left = SECONDS
    local function again()
        Orrin.EngineObject.Destroy(self.gameObject)
        ask()
    end
    local function tell()
        self.text.Text = self.Say("down.doc", self.left)
        if self.left == 0 then
            return again()
        end
        self.left = self.left - 1
        Tools:DOLateExec(1, self.gameObject, tell)
    end
    self:Press("again", again)
    tell()
end

return ServerDown
