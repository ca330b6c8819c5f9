-- Board fields that reward a match on top of them: some double its score, some give a move. Blasts don't use up either.
local Battle = require("Game/Battle/Battle")
local Match3 = CS.Vellaro.Match3
local CoverType, Util = Match3.CoverType, Match3.Utilities.Match3Util

local Fields = {}

-- Gives an extra move to the side whose turn it is. `cell`, where it comes from, may be nil.
function Fields.GiveMove(cell)
    local side = Battle.Sides()
    side.Step = side.Step + 1
    Battle.Raise("OnExtramove", cell)
    Battle.Raise(Battle.IsOwnTurn() and "OnUserStepAdded" or "OnOpStepAdded")
end

-- Runs while the matched pieces are still there. Only the side's own moves can earn another one.
function Fields.Use(level, match, isMove)
    for _, cell in ipairs(match.ComboCells) do
        local cover, item = cell.Cover, cell.MatchItem
        if Battle.Alive(cover) and item ~= nil then
            if cover.CoverType == CoverType.DoubleScore then
                item.Multiple = item.Multiple * Util.GetFieldMultiple(cell)
                cover:Explode(match.MatchType, nil, true)
            elseif cover.CoverType == CoverType.ExtraMove and isMove and level.IsModeExtraMoveAvailable then
                Fields.GiveMove(cell)
                cover:Explode(match.MatchType, nil, true)
            end
        end
    end
end

return Fields
