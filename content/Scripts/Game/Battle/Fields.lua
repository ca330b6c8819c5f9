-- Fields of the board that pay for a match over them: some double its score, some give a move. Blasts leave both where they are.
local Battle = require("Game/Battle/Battle")
local CoverType = CS.Vellaro.Match3.CoverType

local Fields = {}

-- One more for the side whose turn it is. `cell`, where it comes from, may be nil.
function Fields.GiveMove(cell)
    local side = Battle.Sides()
    side.Step = side.Step + 1
    Battle.Raise("OnExtramove", cell)
    Battle.Raise(Battle.IsOwnTurn() and "OnUserStepAdded" or "OnOpStepAdded")
end

-- While the matched pieces still stand. Only a move of the side's own earns another one.
function Fields.Use(level, match, isMove)
    for _, cell in ipairs(match.ComboCells) do
        local cover, item = cell.Cover, cell.MatchItem
        if Battle.Alive(cover) and item ~= nil then
            if cover.CoverType == CoverType.DoubleScore then
                item.Multiple = item.Multiple * cover.Multiple
                cover:Explode(match.MatchType, nil, true)
            elseif cover.CoverType == CoverType.ExtraMove and isMove and level.IsModeExtraMoveAvailable then
                Fields.GiveMove(cell)
                cover:Explode(match.MatchType, nil, true)
            end
        end
    end
end

return Fields
