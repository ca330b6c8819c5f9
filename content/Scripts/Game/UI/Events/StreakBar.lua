-- The bar of the winning streak. It grows from where it was last seen to the player's current place.
local Vector2 = CS.System.Numerics.Vector2

local SECONDS = 0.5

local StreakBar = require("Game/UI/Base/View").extend()

function StreakBar:Size(wins, most)
    local view = self.view
    view._progress = math.min(1, wins / most)
    local width = wins > 0 and view._minWidth + view._progress * (view._maxWidth - view._minWidth) or 0
    return Vector2(width, view._progressRtsfm.Height)
end

function StreakBar:SetDefProgre(most, wins)
    self.view._progressRtsfm.Size = self:Size(wins, most)
end

function StreakBar:SetData(wins, most)
    local view = self.view
    view._routine = view:StartRoutine(view:TweenMoveToPos(view._progressRtsfm.Size, self:Size(wins, most), SECONDS, true))
end

function StreakBar:SetDataWithoutCallback(wins, most)
    self:SetDefProgre(most, wins)
end

function StreakBar:GetProgress()
    return self.view._progress
end

return StreakBar
