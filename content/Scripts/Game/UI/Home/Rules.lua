-- Which matches leave which special pieces, what those do, and all rules that a day can bring.
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance

local PIECES = {
    { "Pieces/blue.png", "rules.three" },
    { "Pieces/rocket-blue-h.png", "rules.rocket" },
    { "Pieces/boom-blue02.png", "rules.bomb" },
    { "Pieces/lightning-blue.png", "rules.lightning" },
    { "Pieces/boom-green02.png", "rules.both" },
    { "UI/energy.png", "rules.bolt" },
}

local Rules = require("Game/UI/Base/Rows").extend()

function Rules:Items()
    local items = { table.unpack(PIECES) }
    for _, rule in ipairs(require("Game/Config/rule_config")) do
        local row = Configs:GetIdConfig(rule.id)
        items[#items + 1] = { row.icon, row.localizeKey }
    end
    return items
end

function Rules:Row(cell, item)
    local picture, words = table.unpack(item)
    cell:Picture("icon", picture)
    cell:Text("text", self.Say(words))
end

return Rules
