-- A prize for invited friends: locked, ready or taken.
local InviteStep = require("Game/UI/Base/View").extend()

-- `reward`: "id,count".
function InviteStep:Init(reward)
    local id, count = reward:match("(%d+),(%d+)")
    self:Reward("prize", tonumber(id), tonumber(count))
end

function InviteStep:GetCurrentRewardItem()
    return self:At("prize").Transform
end

function InviteStep:SetClaimEnable(isDue)
    self.view._claimStateObj:SetActive(isDue)
end

function InviteStep:SetClaimDone(isTaken)
    self.view._claimDoneObj:SetActive(isTaken)
end

return InviteStep
