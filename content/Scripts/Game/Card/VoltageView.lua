-- A current joins the pieces of one colour along the rows; everything between them goes too.
local Match3 = CS.Vellaro.Match3
local ColorType = Match3.ColorType

local COLOURS = { ColorType.Color3, ColorType.Color4, ColorType.Color5, ColorType.Color6 }
local MARK_SECONDS, BETWEEN, LINE_SECONDS = 0.34, 0.085, 0.17
-- The length of the line's picture.
local LINE_LENGTH = 6

local Voltage = require("Game/Card/ScriptCard").extend()

function Voltage:Act()
    local view = self.selfBehaviour
    self:Stage("IEShowBackSAnim")
    self:Wait(self._backShowDelay)
    view:HideBackSAnim()
    local spans, colour = self:Find()
    if not spans then
        return self:GiveUp()
    end
    Match3.SignalBus.OnPlayAudio("Skill_Snowboarder_2")
    for _, span in ipairs(spans) do
        for _, cell in ipairs(span) do
            if cell.MatchItem.ColorType == colour then
                view:Light(cell, colour, 50)
            end
        end
    end
    self:Wait(MARK_SECONDS)
    Match3.SignalBus.OnPlayAudio("Skill_Snowboarder_3")
    local struck = CS.System.Collections.Generic.List(Match3.CellView)()
    for _, span in ipairs(spans) do
        view:Join(self._lineColorPrefab.Object, span[1].Position, span[#span].Position, LINE_LENGTH, 0)
        for _, cell in ipairs(span) do
            struck:Add(cell)
        end
        self:Wait(BETWEEN)
    end
    self:Wait(LINE_SECONDS + self._endDelay)
    view:ShowBlow()
    self:Strike(struck)
end

-- In each row, the pieces from the first to the last one of a colour, if there are at least two.
function Voltage:SpansOf(colour)
    local spans, count = {}, 0
    for y = 0, self.grid.Height - 1 do
        local span, last = {}, 0
        for x = 0, self.grid.Width - 1 do
            local cell = self.grid:GetCellView(x, y)
            local piece = cell ~= nil and cell.MatchItem or nil
            local isOne = piece ~= nil and piece.ColorType == colour
            if piece ~= nil and (isOne or #span > 0) then
                span[#span + 1] = cell
                last = isOne and #span or last
            end
        end
        if last > 1 then
            spans[#spans + 1] = table.move(span, 1, last, 1, {})
            count = count + last
        end
    end
    return spans, count
end

-- The colour whose spans hold the most pieces.
function Voltage:Find()
    local best, spans, chosen = 0, nil, nil
    for _, colour in ipairs(COLOURS) do
        local found, count = self:SpansOf(colour)
        if count > best then
            best, spans, chosen = count, found, colour
        end
    end
    return spans, chosen
end

function Voltage:HasWork()
    return self:Find() ~= nil
end

return Voltage
