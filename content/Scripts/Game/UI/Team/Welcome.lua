-- Explains what teams are for. The page sets `unlocked`.
local Welcome = require("Game/UI/Base/View").extend()

function Welcome:Init()
    self:Press("panel/ok", function()
        self.gameObject:SetActive(false)
        self.unlocked()
    end)
end

return Welcome
