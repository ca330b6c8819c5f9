-- Events that lessons wait for. The program and scripts raise them; a lesson adds its handler and removes it again.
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
    -- The player's turn has ten seconds left, for the first time in a battle.
    OnShowTimeCountDownWillBeComing = Event.new(),
}
