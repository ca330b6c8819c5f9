-- A sticker waiting to be placed, by pressing it or dragging it there.
local Orrin = CS.Orrin
local Vector3 = CS.System.Numerics.Vector3

local SECONDS_BACK, LIFTED = 0.2, 1.3

local Sticker = require("Game/UI/Base/View").extend()

function Sticker:Watch(book)
    self.book = book
end

function Sticker:OnPointerDown()
    -- It may still be flying back.
    Orrin.Tween.Kill(self.icon.Transform, true)
    self.home, self.over = self.icon.Transform.Position, nil
    self.book.area.CleanMask = false
end

function Sticker:OnDrag(event)
    self.icon.Transform.Position = event.World
    self.icon.Transform.LocalScale = Vector3(LIFTED, LIFTED, 1)
end

function Sticker:OnTriggerStay2D(place)
    self.over = place
end

function Sticker:OnTriggerExit2D()
    self.over = nil
end

function Sticker:OnEndDrag()
    self.book.area.CleanMask = true
    self.icon.Transform.LocalScale = Vector3(1, 1, 1)
    if self.over and self.over._selfId == self.item.Id then
        self.icon.Transform.Position = self.home
        return self.book:Put(self.item.Id, self.item.Page)
    end
    Orrin.Tween.Kill(self.icon.Transform)
    self.icon.Transform:MoveTo(self.home, SECONDS_BACK)
end

function Sticker:OnClick()
    self.book.area.CleanMask = true
    self.book:Put(self.item.Id, self.item.Page)
end

return Sticker
