-- For a turn that is stuck although nothing is running and nobody is awaited: logs the state of the board and repairs it.
-- With two devices, a repair on only one would make the boards differ, so it waits until the turn's time is up on both.
local Battle = require("Game/Battle/Battle")
local BoardCare = CS.Vellaro.Match3.Utilities.BoardCare
local CustomDataType = CS.Vellaro.Match3.Datas.CustomDataType

local Rescue = {}

-- On the other side's turn, the end of its time arrives as an operation.
local function isTimeup(level, net)
    local next = net:GetNextOperationData()
    if next ~= nil and next.DataType == CustomDataType.Timeup then
        net:HandleNextOperationData()
    end
    return level.IsTimeup
end

-- Called again every second while the turn is stuck; true when it continues.
function Rescue.Try(state, isFirst)
    local agent, level, net = state.agent, state.level, Battle.Net()
    if isFirst then
        CS.Vellaro.Tools.VLDebug.LogError("The battle stands still in " .. agent.FsmOwner.CurStateName .. "\n" .. BoardCare.Describe(level))
        Battle.Raise("OnContinueTime")
    end
    if net.IsNetwork and not isTimeup(level, net) then
        return false
    end
    if state:IsUpToPower() then
        agent:EndPowers()
    end
    BoardCare.Mend(level)
    agent:SendEvent("Drop")
    return true
end

return Rescue
