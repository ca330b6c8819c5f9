-- Closes the question about the game, and keeps what the player wrote.
local SignalBus = CS.Vellaro.Match3.SignalBus

local Window = require("Game/UI/Base/Window")

local Praise = Window.extend { ways = { "shade" } }

-- Its native view opens it, not the queue.
function Praise:Init()
    self:Begin()
end

function Praise:Close()
    local words, note = self.words.Text, SignalBus.OnLogEvents
    if words ~= "" and note and not self.isClosing then
        local event = CS.System.Collections.Generic.Dictionary(CS.System.String, CS.System.Object)()
        event:Add("words", words)
        note("praise", event)
    end
    Window.Close(self)
end

return Praise
