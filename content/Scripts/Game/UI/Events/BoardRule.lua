-- The rule that applies to all battles of an event.
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance

local BoardRule = require("Game/UI/Base/View").extend()

function BoardRule:Init(modes)
    local rules = {}
    for _, id in ipairs(modes) do
        rules[#rules + 1] = Configs:GetIdConfig(id)
    end
    self:List("list", rules, function(cell, rule)
        cell:Picture("icon", rule.icon)
        cell:Text("words", self.Say("icon_" .. rule.id))
    end)
end

return BoardRule
