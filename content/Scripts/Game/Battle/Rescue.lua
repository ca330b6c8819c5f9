-- When a turn stands still although nothing runs and nobody is waited for: says what the board looks like and sets it right. Between
-- two devices a repair on one of them would part the boards, so there it waits until the turn's time is up on both.
local Battle = require("Game/Battle/Battle")
local BoardCare = CS.Vellaro.Match3.Utilities.BoardCare
local CustomDataType = CS.Vellaro.Match3.Datas.CustomDataType

local Rescue = {}

-- On the other side's turn its time-up arrives as an operation.
local function isTimeup(level, net)
    local next = net:GetNextOperationData()
    if next ~= nil and next.DataType == CustomDataType.Timeup then
        net:HandleNextOperationData()
    end
    return level.IsTimeup
end

-- Asked again every second while it lasts; true when the turn goes on.
function Rescue.Try(state, isFirst)
    local agent, level, net = state.agent, state.level, Battle.Net()
    if isFirst then
        CS.Vellaro.Tools.VLDebug.LogError("The battle stands still in " .. agent.FsmOwner.CurStateName .. "\n" .. BoardCare.Describe(level))
        Battle.Raise("OnContinueTime")
    end
    if net.IsNetwork and not isTimeup(level, net) then
        return false
    end
    BoardCare.Mend(level)
    agent:SendEvent("Drop")
    return true
end

return Rescue
