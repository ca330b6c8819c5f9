-- What the battle's rules say, one line for each.
local Battle = require("Game/Battle/Battle")
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local RuleWords = {}

-- Modes first, then what the board has beside plain pieces.
function RuleWords.Ids()
    local net, ids = Battle.Net(), {}
    local modes, element = net.ModeDatas, net.UnusualData
    for i = 0, modes and modes.Count - 1 or -1 do
        ids[#ids + 1] = modes[i].id
    end
    if element and element.id > 0 then
        ids[#ids + 1] = element.id
    end
    return ids
end

function RuleWords.OfBattle()
    local lines = {}
    for i, id in ipairs(RuleWords.Ids()) do
        lines[i] = Tools:GetLocalizedString("icon_" .. id)
    end
    return table.concat(lines, " ")
end

return RuleWords
