-- The computer plays whichever side is to move, by the same rules for both. `Next` returns its next operation, using the
-- codes of the battle's messages, or nothing while there is nothing to do.
local Battle = require("Game/Battle/Battle")
local Computer, Skills = require("Game/Battle/Computer"), require("Game/Battle/ComputerSkills")
local Match3 = CS.Vellaro.Match3

local MOVE, CLICK, SKILL = 2, 3, 6
local SWAPPER = 113

local BothSides = {}

local usual, tried = Computer.worths, nil

-- "first move=80 energy=6": the first side values swaps in another way.
function BothSides.Try(words)
    local side, values = words:match("^(%w+) (.*)")
    tried = side and { side = side, worths = Computer.WorthsWith(values) }
end

local function write(code, a, b, c, d)
    return string.format("%d %d %d %d %d", code, a or 0, b or 0, c or 0, d or 0)
end

-- Some skills wait for a cell, and one for a swap once the board accepts swipes again.
local function choose(side, grid)
    if side.CardId ~= SWAPPER then
        local cell = Skills.BestCell(side.CardId, grid)
        return write(CLICK, cell.X, cell.Y)
    end
    if Battle.IsOwnTurn() and not Match3.InputManager.Instance.IsInputAvailable then
        return ""
    end
    local swap = Skills.BestSwap(grid)
    return write(MOVE, swap.MovedCell.X, swap.MovedCell.Y, swap.NativeCell.X, swap.NativeCell.Y)
end

function BothSides.Next()
    Computer.worths = tried and (tried.side == "first") == Battle.IsOwnTurn() and tried.worths or usual
    local battle, side = Match3.Match3Controller.Instance, Battle.Sides()
    local grid = battle.LevelPresenter.GridPresenter
    if Battle.IsChoosing(battle) then
        return choose(side, grid)
    end
    if Computer.WantsSkill(side, grid) then
        return write(SKILL)
    end
    local move = Computer.Choose(battle.BattleConfig)
    return move and write(MOVE, table.unpack(move, 1, 4)) or ""
end

return BothSides
