-- Something that can be drawn, with its name next to it. All are the same size here.
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance

local RateItem = require("Game/UI/Base/View").extend()

function RateItem:SetData(reward, _, _, _, showCount)
    local item = Configs:GetIdConfig(reward.id)
    self:Picture("icon", item.icon)
    self.name.Text = self.Say(item.localizeKey) .. (showCount and reward.count > 1 and " x" .. reward.count or "")
end

return RateItem
