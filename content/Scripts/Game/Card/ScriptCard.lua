-- The common part of skills written in scripts. The native view does everything that has no function here: music, sounds,
-- choosing a cell, and ending or cancelling. A skill is one function, `Act`, that runs beside the battle and may wait:
--
--     local Hop = require("Game/Card/ScriptCard").extend()
--     function Hop:Act()
--         self:Stage("IEShowBackSAnim")
--         self:Wait(self._backAnimDelay)
--         self:Strike(cells)
--     end
--     return Hop
--
-- If the view waits for a cell, `Act` receives it. Both devices run the same script with the same draws. It ends with the
-- view's `FinishCard`, with `Strike`, or with `GiveUp`. The steps of the native kit (`Send`, `Mark`, `Scatter`, `Light`,
-- `Join`, `Burst`, ...) are available on `self.selfBehaviour`.
local Match3 = CS.Vellaro.Match3
local Routines = CS.Orrin.Routines
local ItemType, ColorType = Match3.ItemType, Match3.ColorType

local STEP = 1 / 60
local USABLE = { [ItemType.NormalColor] = true, [ItemType.Bomb] = true, [ItemType.HRocket] = true, [ItemType.VRocket] = true, [ItemType.Lightning] = true }

local Card = require("ZEPHLua/Utility/Class").extend()

-- The view reads the capitalised values.
function Card:DoAwake()
    self.Role, self.Scale = self._role, self._scale
    self.IsSkillActivating, self.IsCancelAvailable = false, false
end

function Card:Begin(cell)
    self.level = Match3.Match3Controller.Instance.LevelPresenter
    self.grid = self.level.GridPresenter
    self:Run(self.Act, cell)
end

-- There is nothing to do, so the energy is kept.
function Card:GiveUp()
    self.selfBehaviour:GiveUp()
end

-- Waiting -------------------------------------------------------------------------------------------------------------

-- Stops with the view, and when the skill is cancelled or interrupted. An error ends the skill, not the battle.
function Card:Run(body, ...)
    local thread = coroutine.create(body)
    local function go(...)
        local ok, seconds = coroutine.resume(thread, ...)
        if not ok then
            self.selfBehaviour:FinishCard()
            error(debug.traceback(thread, tostring(seconds)), 0)
        end
        if coroutine.status(thread) ~= "dead" then
            self.selfBehaviour:After(seconds, function() go() end)
        end
    end
    go(self, ...)
end

function Card:Wait(seconds)
    coroutine.yield(math.max(seconds, STEP))
end

function Card:Until(test)
    while not test() do
        coroutine.yield(STEP)
    end
end

-- Runs one of the native stages of a skill, such as "IEShowBackSAnim".
function Card:Stage(name)
    local view = self.selfBehaviour
    local stage = Routines.Start(view[name](view), self.gameObject)
    self:Until(function() return stage.IsDone end)
end

-- The board -----------------------------------------------------------------------------------------------------------

-- Removed when the skill ends.
function Card:Make(template, place)
    return self.selfBehaviour:Show(template, place, 0)
end

-- Gives the piece another colour. With a type, it becomes another piece for this turn.
function Card:Recolour(cell, colour, type)
    return self.selfBehaviour:Replace(cell, type or cell.MatchItem.ItemType, colour, type ~= nil, "", 0, "Showup")
end

function Card:Strike(cells)
    self.selfBehaviour:Strike(cells, function() self.selfBehaviour:FinishCard() end)
end

function Card.IsUsable(cell)
    local piece = cell.MatchItem
    return piece ~= nil and USABLE[piece.ItemType] == true and piece.Cover == nil and not cell.IsLocked
end

function Card.IsPlain(cell)
    return Card.IsUsable(cell) and cell.MatchItem.ItemType == ItemType.NormalColor
end

-- Skills that may find nothing to do have a function `HasWork`. The computer calls it first, on a card with only its `grid`.

-- The existing cells that pass the test, in order.
function Card:Cells(test)
    local found = {}
    for _, cell in ipairs(self.grid.ExistingCells) do
        if test(cell) then
            found[#found + 1] = cell
        end
    end
    return found
end

-- The board as `colour[x][y]`, false where nothing can match, and a function that rates such a board: 1 for each cell in a
-- line of three or more, and 4 more for each group with a longer or a crossing line.
function Card:Colours()
    local width, height, colour = self.grid.Width, self.grid.Height, {}
    for x = 0, width - 1 do
        colour[x] = {}
        for y = 0, height - 1 do
            local cell = self.grid:GetCellView(x, y)
            local piece = cell ~= nil and cell.MatchItem or nil
            colour[x][y] = piece ~= nil and piece.ColorType ~= ColorType.None and piece.ColorType ~= ColorType.Any and piece.ColorType
        end
    end
    return colour, function(board) return Card.Worth(board, width, height) end
end

local BONUS = 4

function Card.Worth(board, width, height)
    local lines = {}
    -- Notes the runs along one direction: for each cell in a run, the run's length.
    local function scan(direction, outer, inner, at)
        for a = 0, outer - 1 do
            local from = 0
            for b = 1, inner do
                local before = at(a, from)
                if b == inner or at(a, b) ~= before then
                    if before and b - from >= 3 then
                        for c = from, b - 1 do
                            local place = direction == 1 and a * width + c or c * width + a
                            lines[place] = lines[place] or {}
                            lines[place][direction] = b - from
                        end
                    end
                    from = b
                end
            end
        end
    end
    scan(1, height, width, function(y, x) return board[x][y] end)
    scan(2, width, height, function(x, y) return board[x][y] end)

    local worth, seen = 0, {}
    -- A group is a set of connected cells of one colour.
    local function walk(place)
        local line, x, y = lines[place], place % width, place // width
        seen[place] = true
        worth = worth + 1
        local isRare = line[1] and line[2] or (line[1] or line[2]) > 3
        for _, step in ipairs { { 1, 0 }, { -1, 0 }, { 0, 1 }, { 0, -1 } } do
            local nx, ny = x + step[1], y + step[2]
            local next = ny * width + nx
            if nx >= 0 and nx < width and ny >= 0 and ny < height and lines[next] and not seen[next] and board[nx][ny] == board[x][y] then
                isRare = walk(next) or isRare
            end
        end
        return isRare
    end
    for place = 0, width * height - 1 do
        if lines[place] and not seen[place] and walk(place) then
            worth = worth + BONUS
        end
    end
    return worth
end

return Card
