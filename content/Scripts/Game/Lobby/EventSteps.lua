-- The steps of events that have them. Each form of event (`form` in event_config) reports them in its own way.
local Events = require("Game/Lobby/Events")
local Steps = require("Game/UI/Base/Steps")
local Json = require("rapidjson")

-- Each returns the steps and how far the player has come.
local readers = {}

function readers.Streak(info)
    local steps = {}
    for _, prize in ipairs(info.rewardList) do
        steps[#steps + 1] = { number = prize.level, need = prize.level, free = {
            id = prize.id, count = prize.count, state = Steps.State(prize.level <= info.receiveStatus, prize.level <= info.winCount) } }
    end
    return steps, info.winCount
end

function readers.Ladder(info)
    local own, steps, taken = Json.decode(info.data), {}, {}
    for _, number in ipairs(own.taken) do
        taken[number] = true
    end
    for _, prize in ipairs(info.rewards1) do
        steps[#steps + 1] = { number = prize.integral, index = prize.rewardId, need = prize.integral, reward = prize, free = {
            id = prize.id, count = prize.count, state = Steps.State(taken[prize.rewardId], prize.integral <= own.integral) } }
    end
    return steps, own.integral
end

function readers.Steps(info)
    local own, steps = Json.decode(info.data), {}
    for _, prize in ipairs(own.progressRewards) do
        steps[#steps + 1] = { number = prize.value, index = prize.type, need = prize.value, free = {
            id = prize.rewards[1].id, count = prize.rewards[1].count, state = Steps.State(prize.status == 2, prize.status == 1) } }
    end
    return steps, own.claim
end

local EventSteps = {}

-- Nil when the event has no steps.
function EventSteps.Of(id, info)
    local read = readers[Events.Form(id)]
    if read then
        return read(info)
    end
end

return EventSteps
