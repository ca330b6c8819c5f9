-- When a turn stands still although nothing runs and nobody is waited for: says what the board looks like and, in a battle on
-- this device alone, sets it right. Between two devices a repair on one of them would part the boards; there the turn's
-- timer decides.
local Battle = require("Game/Battle/Battle")
local BoardCare = CS.Vellaro.Match3.Utilities.BoardCare

local Rescue = {}

function Rescue.Run(state)
    local agent = state.agent
    CS.Vellaro.Tools.VLDebug.LogError("The battle stands still in " .. agent.FsmOwner.CurStateName .. "\n"
        .. BoardCare.Describe(agent.LevelPresenter))
    if Battle.Net().IsNetwork then
        return
    end
    BoardCare.Mend(agent.LevelPresenter)
    agent:SendEvent("Drop")
end

return Rescue
