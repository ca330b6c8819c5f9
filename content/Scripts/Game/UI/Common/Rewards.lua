-- Says where granted goods start to fly; the native view does the rest.
local Rewards = require("ZEPHLua/Utility/Class").extend()

function Rewards:SendRewardNormal(result, kind, done, from, to, failed)
    self.view._startPositions = nil
    self.view._startTranfore = from or self.view._startPosition
    self.view:RewardHandle(result, kind, done, to, failed)
end

function Rewards:SendRewardListPosition(result, kind, done, places, to, failed)
    self.view._startPositions = places
    self.view:RewardHandle(result, kind, done, to, failed)
end

return Rewards
