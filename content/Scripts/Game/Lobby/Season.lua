-- The season as last reported by the server: `now`, its `steps`, and `next`, the first step not reached yet.
local Steps = require("Game/UI/Base/Steps")
local Http = CS.Vellaro.Match3.Services.HttpService.Instance

local Season = { steps = {} }

-- `done` gets the season.
function Season.Ask(done, failed)
    Http:RequestSeasonPass(function(season)
        Season.Read(season)
        done(season)
    end, failed)
end

function Season.Read(season)
    local user = season.userInfo
    Season.now, Season.steps, Season.next = season, Steps.Of("season"), nil
    for _, step in ipairs(Season.steps) do
        local isReached = user.seasonPassStar >= step.need
        Season.next = Season.next or not isReached and step or nil
        step.free.state = Steps.State(user.receiveFreeList:Contains(step.number), isReached)
        step.pass.state = Steps.State(user.receiveList:Contains(step.number), isReached and user.isVIP)
    end
end

-- The prizes that can be collected, in order: { step =, isPass = }.
function Season.Due()
    local due = {}
    for _, step in ipairs(Season.steps) do
        for _, side in ipairs { "free", "pass" } do
            if step[side].state == "open" then
                due[#due + 1] = { step = step, isPass = side == "pass" }
            end
        end
    end
    return due
end

-- Everything that was due up to this step has been collected.
function Season.Take(last)
    local user = Season.now.userInfo
    for _, prize in ipairs(Season.Due()) do
        if prize.step.number <= last.number then
            (prize.isPass and user.receiveList or user.receiveFreeList):Add(prize.step.number)
        end
    end
    Season.Read(Season.now)
end

return Season
