-- A character whom the player can ask the team for.
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance

local CardChoice = require("Game/UI/Base/View").extend()

-- As the native view tells it: what it is, how large, and what a press does.
function CardChoice:SetData(reward, _, _, _, _, _, press)
    self.gameObject:SetActive(true)
    self:Picture("face", Configs:GetCardConfig(reward.id).icon)
    self:Text("name", self.Say("card." .. reward.id))
    self:Press(nil, press)
end

return CardChoice
