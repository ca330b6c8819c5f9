-- The lobby's timed events, as reported by the server. Beginnings and ends show at that very second; a little later, the
-- server is asked again.
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance
local Preferences = CS.Orrin.Preferences
local Tools = CS.Vellaro.Tools.TansyTools.Instance
local calendar = require("Game/Config/event_config")

-- `listeners` run whenever something has begun, ended, changed or been seen.
local Events = { all = {}, listeners = require("Game/UI/Base/Listeners").new() }

-- Events.STREAK and the like are the numbers that the calendar and the texts use for them. Looked up each time, as rows may be
-- added while the game runs.
setmetatable(Events, { __index = function(_, name)
    for _, row in ipairs(calendar) do
        if row.name == name then
            return row.aid
        end
    end
end })

-- How the event works, as the calendar says.
function Events.Form(id)
    for _, row in ipairs(calendar) do
        if row.aid == id then
            return row.form
        end
    end
end

local SOON, MOST_TO_SLEEP = 5, 20
local SEEN = "key_activity_isOpen_"

local function now()
    return Tools:GetTimeStamp(false)
end

-- Waits for the moment when something begins or ends, or a new day starts. Looks at the clock now and then, as the game stands
-- still while the machine sleeps.
local function watch(moment)
    if Events.later then
        Events.later:Kill()
    end
    Events.later = Tools:DOLateExec(math.min(MOST_TO_SLEEP, math.max(0, moment - now()) / 1000), function()
        if now() < moment then
            return watch(moment)
        end
        Events.listeners:Tell()
        Events.later = Tools:DOLateExec(SOON, function()
            Http:RefreshInitInfo(function()
                Events.Refresh(require("Game/Lobby/Waiting").Watch)
                require("Game/UI/Base/UIMgr").GetInstance():ShowOwed()
            end)
        end)
    end)
end

function Events.Refresh(done, failed)
    Http:RequestActivityInfoV2(function(reply)
        Events.all, Http.Ver2ActivityInfos = {}, reply
        local change = Tools:GetDayEndTime(0)
        for _, event in ipairs(reply.items) do
            Events.all[event.activityId.Value] = event
            for _, moment in ipairs { event.beginTime, event.endTime, event.endTime + event.showTime } do
                if moment > now() and moment < change then
                    change = moment
                end
            end
        end
        watch(change)
        Events.listeners:Tell()
        if done then
            done()
        end
    end, failed)
end

-- Passes a window its event and whether it is running: now, when it ends, and whenever the server has answered. Closes the
-- window when there is nothing left of the event.
function Events.TellOf(id, window, show)
    local function tellWindow()
        local event = Events.Get(id)
        if event then
            window.event, window.isRunning = event, Events.IsRunning(event)
            show(event, window.isRunning)
        else
            window:Close()
        end
    end
    local function answer(tell)
        return function(...)
            window.isAsking = false
            tell(...)
        end
    end
    window:Await("window", function(done, failed)
        window.isAsking = true
        Events.Refresh(answer(done), answer(failed))
    end, tellWindow, Events.Get(id))
    if not window.hearsEvents then
        window.hearsEvents = true
        Events.listeners:Add(window.gameObject, function()
            local event = Events.Get(id)
            if window.event and not window.isAsking and (event ~= window.event or Events.IsRunning(event) ~= window.isRunning) then
                tellWindow()
            end
        end)
    end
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
    if Events.IsUnseen(id) then
        Preferences.SetString(SEEN .. id, Events.Get(id).activityInfo.id)
        Events.listeners:Tell()
    end
end

-- Shows the time left, and when it has run out, that the event is over.
function Events.ShowTime(view, where, event)
    if Events.IsRunning(event) then
        view:Countdown(where, event.endTime, function() Events.ShowTime(view, where, event) end)
    else
        view:Text(where, view.Say("view.richman.btn.end"))
    end
end

return Events
