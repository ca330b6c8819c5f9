-- A place in a ranking: the first three have medals.
local Orrin = CS.Orrin

local MEDALS = 3
local Number = require("Game/UI/Base/View").extend()

function Number:Show(index)
    local hasMedal = index >= 0 and index < MEDALS
    self.medal:SetActive(hasMedal)
    if hasMedal then
        self.medal:GetComponent(Orrin.Image).Sprite = Orrin.Assets.Load(Orrin.Sprite, ("UI/medal-%d.png"):format(index + 1))
    end
    self.text.Text = index >= 0 and tostring(index + 1) or "–"
end

return Number
