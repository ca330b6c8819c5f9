-- Which card the player asks the team for; its native side asks for the cards of the day.
local COLUMNS, MOST_ROWS, HEIGHT_OF_ROW = 3, 2, 396

local AskCard = require("Game/UI/Base/Window").extend()

function AskCard:Fill()
    if not self.isTold then
        self.waiting = self:Wait("window", function() end)
    end
end

-- The cards are there. The window is as high as they need.
function AskCard:Told()
    self.isTold = true
    if self.waiting then
        self.waiting:End()
    end
    local count = 0
    for _, card in ipairs(self:At("window/cards").Transform.Children) do
        count = count + (card.Object.ActiveSelf and 1 or 0)
    end
    local panel = self:At("window").Rect
    panel.Height = panel.Height - (MOST_ROWS - math.max(1, math.ceil(count / COLUMNS))) * HEIGHT_OF_ROW
end

return AskCard
