-- Tells what teams are for. `unlocked` is given by the page.
local Welcome = require("Game/UI/Base/View").extend()

function Welcome:Init()
    self:Press("panel/ok", function()
        self.gameObject:SetActive(false)
        self.unlocked()
    end)
end

return Welcome
