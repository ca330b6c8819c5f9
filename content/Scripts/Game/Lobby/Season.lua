-- The season's path as the server told it last.
local Steps = require("Game/UI/Base/Steps")
local Http = CS.Vellaro.Match3.Services.HttpService.Instance

local Season = { steps = {} }

-- `done` gets the season, and the first step that is not reached yet.
function Season.Ask(done, failed)
    Http:RequestSeasonPass(function(season) done(season, Season.Read(season)) end, failed)
end

function Season.Read(season)
    local user, next = season.userInfo, nil
    Season.steps = Steps.Of("season")
    for _, step in ipairs(Season.steps) do
        local isReached = user.seasonPassStar >= step.need
        next = next or not isReached and step or nil
        step.free.state = Steps.State(user.receiveFreeList:Contains(step.number), isReached)
        step.pass.state = Steps.State(user.receiveList:Contains(step.number), isReached and user.isVIP)
    end
    return next
end

return Season
