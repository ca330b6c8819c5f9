-- The steps of a path, from the table path_config.
local rows = require("Game/Config/path_config")

local Steps = {}

local function first(goods)
    local id, count = goods:match("^(%d+),(%d+)")
    return id and { id = tonumber(id), count = tonumber(count) } or nil
end

-- Each is { number =, need =, free = { id =, count = }, pass = }.
function Steps.Of(path)
    local steps = {}
    for _, row in ipairs(rows) do
        if row.path == path then
            steps[#steps + 1] = { number = row.step, need = row.need, free = first(row.free), pass = row.paid and first(row.paid) }
        end
    end
    return steps
end

-- The state of a prize.
function Steps.State(isTaken, isReached)
    return isTaken and "taken" or isReached and "open" or "closed"
end

function Steps.HasOpen(steps)
    for _, step in ipairs(steps) do
        if step.free.state == "open" or step.pass and step.pass.state == "open" then
            return true
        end
    end
    return false
end

return Steps
