-- Moments that lessons wait for. The program and scripts raise them; a lesson adds its function and takes it off again.
local Event = require("ZEPHLua/Utility/Class").extend()

function Event:Create()
    self.handlers = {}
end

function Event:Add(handler)
    self.handlers[handler] = true
end

function Event:Remove(handler)
    self.handlers[handler] = nil
end

function Event:Invoke(...)
    for handler in pairs(self.handlers) do
        handler(...)
    end
end

return {
    -- Ten seconds of the player's turn are left, for the first time in a battle.
    OnShowTimeCountDownWillBeComing = Event.new(),
}
