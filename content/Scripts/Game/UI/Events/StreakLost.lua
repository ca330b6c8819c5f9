-- A streak ended by a defeat, and the ways to continue it.
local StreakLost = require("Game/UI/Base/View").extend()

function StreakLost:Init(lost)
    local info = lost.activityInfo
    local price = info.unlockCoins
    self.view._winCount.Text = self.Say("event.13.lost", info.failCount)
    self:Text("coins", price > 0 and price or self.Say("event.13.free"))
    self:Show("coins/coin", price > 0)
    -- Players with the pass continue for free.
    self:Show("pass", price > 0)
end

return StreakLost
