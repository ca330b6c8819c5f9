-- Shifts whole rows by one cell, as long as that lines pieces up.
local Vector3 = CS.System.Numerics.Vector3

local Sweep = require("Game/Card/ScriptCard").extend()

function Sweep:Act()
    self:Stage("IEShowBackSAnim")
    self:Wait(self._backAnimDelay)
    self.selfBehaviour:HideBackSAnim()
    local pushed, count = {}, 0
    while count < self._maxCount do
        local row, by = self:Find(pushed)
        if not row then
            break
        end
        count = count + 1
        pushed[row[1].Y] = true
        self:Push(row, by)
        self:Wait(self._moveInterval)
    end
    if count == 0 then
        return self:GiveUp()
    end
    self:Wait(self._moveDuration + 0.1)
    self.selfBehaviour:FinishCard()
end

-- The cells of a row from left to right; nil if something in it can't be pushed.
function Sweep:RowAt(y)
    local row = {}
    for x = 0, self.grid.Width - 1 do
        local cell = self.grid:GetCellView(x, y)
        if cell ~= nil then
            if not self.IsUsable(cell) then
                return nil
            end
            row[#row + 1] = cell
        end
    end
    return #row > 1 and row or nil
end

-- The row and direction (-1 is left) that gain the most.
function Sweep:Find(pushed)
    local board, worth = self:Colours()
    local best, row, by = worth(board), nil, nil
    for y = 0, self.grid.Height - 1 do
        local cells = not pushed[y] and self:RowAt(y)
        for _, way in ipairs(cells and { -1, 1 } or {}) do
            for i, cell in ipairs(cells) do
                board[cells[(i - 1 + way) % #cells + 1].X][y] = cell.MatchItem.ColorType
            end
            local now = worth(board)
            if now > best then
                best, row, by = now, cells, way
            end
            for _, cell in ipairs(cells) do
                board[cell.X][y] = cell.MatchItem.ColorType
            end
        end
    end
    return row, by
end

-- Pieces that leave at one end come back in at the other.
function Sweep:Push(row, by)
    local pieces = {}
    for i, cell in ipairs(row) do
        pieces[i] = cell.MatchItem
    end
    local width = row[2].Position.X - row[1].Position.X
    for i, piece in ipairs(pieces) do
        local cell = row[(i - 1 + by) % #row + 1]
        cell.MatchItem, piece.Cell = piece, cell
        local place = piece.transform
        if (by > 0 and i == #row) or (by < 0 and i == 1) then
            local half, step = self._moveDuration / 2, Vector3(by * math.abs(width), 0, 0)
            place:MoveTo(row[i].Position + step, half):SetEase(self._moveEase):OnComplete(function()
                place.Position = cell.Position - step
                place:MoveTo(cell.Position, half):SetEase(self._moveEase)
            end)
        else
            place:MoveTo(cell.Position, self._moveDuration):SetEase(self._moveEase)
        end
    end
    local first, last = row[by > 0 and 1 or #row], row[by > 0 and #row or 1]
    if self._smokeAnim ~= nil then
        self.selfBehaviour:Send(self._smokeAnim.Object, first.Position, last, self._moveDuration, self._moveEase, function(broom)
            self.selfBehaviour:Hide(broom, 0.2)
        end, 0)
    end
end

function Sweep:HasWork()
    return self:Find({}) ~= nil
end

return Sweep
