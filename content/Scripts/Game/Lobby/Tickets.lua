-- What battle tickets are good for at the moment, and the dots for it.
local Events = require("Game/Lobby/Events")
local Json = require("rapidjson")
local Dots = require("Game/Managers/RedBadgeManager").GetInstance()

local TO_HAND_IN, OVER = 1, 2

local Tickets = {}

local function look(id)
    local event = Events.Get(id)
    return event, event and Json.decode(event.activityInfo.data)
end

-- The jar, until it has been handed in or has ended with nothing.
function Tickets.Jar()
    local event, jar = look(Events.JAR)
    return event and jar.status ~= OVER and event
end

-- The draw; after its end only for players who still have enough tickets.
function Tickets.Draw()
    local event, draw = look(Events.DRAW)
    return event and (Events.IsRunning(event) or draw.claim >= draw.minExchange) and event
end

Dots:Add("jar", function()
    local _, jar = look(Events.JAR)
    return jar and jar.status == TO_HAND_IN
end)

Dots:Add("draw", function()
    local _, draw = look(Events.DRAW)
    return draw and draw.claim >= draw.minExchange
end)

return Tickets
