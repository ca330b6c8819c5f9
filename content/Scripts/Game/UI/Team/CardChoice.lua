-- A character that the player can ask the team for.
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance

local CardChoice = require("Game/UI/Base/View").extend()

-- Called by the native view with the reward, its size and what a press does.
function CardChoice:SetData(reward, _, _, _, _, _, press)
    self.gameObject:SetActive(true)
    self:Picture("face", Configs:GetCardConfig(reward.id).icon)
    self:Text("name", self.Say("card." .. reward.id))
    self:Press(nil, press)
end

return CardChoice
