-- Pairs of distant pieces trade places, each time making a match.
local Match3 = CS.Vellaro.Match3
local ColorType = Match3.ColorType

local COLOURS = { ColorType.Color1, ColorType.Color2, ColorType.Color3, ColorType.Color4, ColorType.Color5, ColorType.Color6 }
local LEAST_WAY, LEAST_LINE = 2, 2

local Dreamer = require("Game/Card/ScriptCard").extend()

function Dreamer:Act()
    self:Stage("IEShowBackSAnim")
    self:Wait(self._backAnimDelay)
    self.selfBehaviour:HideBackSAnim()
    self.taken = {}
    local swaps = 0
    while swaps < self._maxCount do
        local to, from, line = self:Find()
        if not to then
            break
        end
        swaps = swaps + 1
        for _, cell in ipairs(line) do
            self:Take(cell)
        end
        self:Take(to)
        self:Exchange(from, to)
        self:Wait(self._moveInterval)
    end
    if swaps == 0 then
        return self:GiveUp()
    end
    self:Wait(self._moveDuration + 0.2)
    self.selfBehaviour:FinishCard()
end

function Dreamer:Take(cell)
    self.taken[cell.X .. " " .. cell.Y] = true
end

function Dreamer:IsFree(cell)
    return cell ~= nil and not self.taken[cell.X .. " " .. cell.Y] and self.IsPlain(cell)
end

-- The free pieces of a colour that a piece in this cell would line up with.
function Dreamer:LineAt(cell, colour)
    local line = {}
    for _, way in ipairs { { 1, 0 }, { 0, 1 } } do
        local run = {}
        for _, sign in ipairs { 1, -1 } do
            local step = sign
            local beside = self.grid:GetCellView(cell.X + way[1] * step, cell.Y + way[2] * step)
            while self:IsFree(beside) and beside.MatchItem.ColorType == colour do
                run[#run + 1] = beside
                step = step + sign
                beside = self.grid:GetCellView(cell.X + way[1] * step, cell.Y + way[2] * step)
            end
        end
        if #run >= LEAST_LINE then
            table.move(run, 1, #run, #line + 1, line)
        end
    end
    return line
end

-- The farthest free piece of the colour that is not needed there.
function Dreamer:FarFrom(cell, colour, line)
    local needed, farthest, best = {}, nil, LEAST_WAY - 1
    for _, other in ipairs(line) do
        needed[other.X .. " " .. other.Y] = true
    end
    for _, other in ipairs(self.free) do
        local way = math.abs(other.X - cell.X) + math.abs(other.Y - cell.Y)
        if way > best and other.MatchItem.ColorType == colour and not needed[other.X .. " " .. other.Y] then
            farthest, best = other, way
        end
    end
    return farthest
end

-- The cell where a single piece completes the longest line, that piece's cell, and the line.
function Dreamer:Find()
    self.free = self:Cells(function(cell) return self:IsFree(cell) end)
    local to, from, line
    for _, cell in ipairs(self.free) do
        for _, colour in ipairs(COLOURS) do
            if cell.MatchItem.ColorType ~= colour then
                local found = self:LineAt(cell, colour)
                local source = #found > (line and #line or 0) and self:FarFrom(cell, colour, found)
                if source then
                    to, from, line = cell, source, found
                end
            end
        end
    end
    return to, from, line
end

-- The pieces trade places immediately; their pictures drift after them.
function Dreamer:Exchange(from, to)
    local view = self.selfBehaviour
    local a, b = from.MatchItem, to.MatchItem
    from.MatchItem, to.MatchItem, a.Cell, b.Cell = b, a, to, from
    for _, move in ipairs { { a, to }, { b, from } } do
        view:Light(move[2], move[1].ColorType, 50)
        move[1].transform:MoveTo(move[2].Position, self._moveDuration):SetEase(self._moveEase)
    end
end

function Dreamer:HasWork()
    self.taken = {}
    return self:Find() ~= nil
end

return Dreamer
