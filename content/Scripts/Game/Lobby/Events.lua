-- The lobby's timed events, as reported by the server. Requested again whenever one begins or ends.
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance
local Preferences = CS.Orrin.Preferences
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local Events = { all = {}, listeners = {} }

-- Events.STREAK and the like are the numbers that the calendar and the texts use for them.
local types = {}
for _, row in ipairs(require("Game/Config/event_config")) do
    Events[row.name], types[row.aid] = row.aid, Match3.Datas.ActivityType[row.type]
end

local SOON = 5000
local SEEN = "key_activity_isOpen_"

local function now()
    return Tools:GetTimeStamp(false)
end

-- `told` runs whenever the list has changed, until it returns false.
function Events.Listen(told)
    Events.listeners[#Events.listeners + 1] = told
end

local function tell()
    for i = #Events.listeners, 1, -1 do
        if Events.listeners[i]() == false then
            table.remove(Events.listeners, i)
        end
    end
end

function Events.Refresh(done, failed)
    Http:RequestActivityInfoV2(function(reply)
        Events.all, Http.Ver2ActivityInfos = {}, reply
        local change = now() + 24 * 60 * 60 * 1000
        for _, event in ipairs(reply.items) do
            for id, type in pairs(types) do
                if event.activityId == type then
                    Events.all[id] = event
                end
            end
            for _, moment in ipairs { event.beginTime, event.endTime, event.endTime + event.showTime } do
                if moment > now() and moment < change then
                    change = moment
                end
            end
        end
        if Events.later then
            Events.later:Kill()
        end
        Events.later = Tools:DOLateExec((change - now() + SOON) / 1000, function() Events.Refresh() end)
        tell()
        if done then
            done()
        end
    end, failed)
end

-- Passes a window its event, and again after each refresh; closes the window when the event is over.
function Events.TellOf(id, window, show)
    window:Await("window", Events.Refresh, function()
        local event = Events.Get(id)
        if event then
            show(event)
        else
            window:Close()
        end
    end, Events.Get(id))
end

-- The event while it is running, or still on show after its end.
function Events.Get(id)
    local event = Events.all[id]
    return event and event.beginTime <= now() and event.endTime + event.showTime > now() and event or nil
end

function Events.IsRunning(event)
    return event.beginTime <= now() and event.endTime > now()
end

-- It is running, and the player has not looked at it yet.
function Events.IsUnseen(id)
    local event = Events.Get(id)
    return event ~= nil and Events.IsRunning(event) and Preferences.GetString(SEEN .. id) ~= event.activityInfo.id
end

-- Whether the game announces it by itself. Players who come late only find its button.
function Events.IsNew(id)
    local event = Events.Get(id)
    return Events.IsUnseen(id) and now() - event.beginTime < (event.endTime - event.beginTime) / 4
end

function Events.Seen(id)
    local event = Events.Get(id)
    if event then
        Preferences.SetString(SEEN .. id, event.activityInfo.id)
    end
end

-- The time that its button counts down to.
function Events.End(event)
    return event.endTime > now() and event.endTime or event.endTime + event.showTime
end

return Events
