-- Notes land on pieces and sound along all their diagonals.
local Match3 = CS.Vellaro.Match3
local ColorType, ItemType = Match3.ColorType, Match3.ItemType
local Signals = Match3.SignalBus

local Singer = require("Game/Card/ScriptCard").extend()

local function noteFor(self, colour)
    for number = 3, 6 do
        if colour == ColorType["Color" .. number] then
            return self["_color" .. number .. "NotePrefab"]
        end
    end
end

function Singer:Act()
    local view = self.selfBehaviour
    self:Stage("IEShowBackSAnim")
    self:Wait(self._backAnimDelay)
    view:HideBackSAnim()
    local left = self:Cells(function(cell) return self.IsPlain(cell) and noteFor(self, cell.MatchItem.ColorType) ~= nil end)
    if #left == 0 then
        return self:GiveUp()
    end
    self:Wait(self._noteStartDelay)
    local struck = CS.System.Collections.Generic.List(Match3.CellView)()
    for i = 1, math.min(self._noteCount, #left) do
        local cell = table.remove(left, Match3.RandomTool.Range(0, #left) + 1)
        struck:Add(cell)
        Signals.OnPlayAudio("Skill_Singer_" .. math.min(i, 3))
        local colour = cell.MatchItem.ColorType
        view:Send(noteFor(self, colour), self._notePosTsfm.Position, cell, self._noteMoveDuration, self._noteMoveEase, function(note)
            view:Hide(note, 0.2)
            self:Recolour(cell, colour, ItemType.MusicalNote)
        end, self._noteMidOffsetY)
        self:Wait(self._noteInterval)
    end
    self:Wait(self._noteMoveDuration + self._itemCreateDelay)
    view:ShowBlow()
    self:Strike(struck)
end

return Singer
