-- A window with pages, one at a time, turned by dragging, by the arrows or by a dot. Those built on it call `ShowPages(items)`, and
-- `Page(page, item, place)` fills the view of the page.
local View = require("Game/UI/Base/View")
local Vector2 = CS.System.Numerics.Vector2

local Pages = require("Game/UI/Base/Window").extend()

local FAR_ENOUGH, SLIDE, SECONDS = 40, 160, 0.18

function Pages:ShowPages(items)
    self.items, self.page = items, View.new(self:At("window/page"))
    self:Show("window/page", #items > 0)
    self:Press("window/previous", function() self:Turn(self.place - 1) end)
    self:Press("window/next", function() self:Turn(self.place + 1) end)
    self:Turn(1)
end

function Pages:Turn(place)
    local items, last = self.items, self.place
    if items[place] then
        self.place = place
        self:Page(self.page, items[place], place)
        self:SlideIn(last and (place > last and SLIDE or place < last and -SLIDE) or 0)
    end
    self:Show("window/previous", (self.place or 1) > 1)
    self:Show("window/next", (self.place or 1) < #items)
    self:List("window/dots", #items > 1 and items or {}, function(dot, _, at)
        dot:Show("lit", at == self.place)
        dot:Press(nil, function() self:Turn(at) end)
    end)
end

function Pages:SlideIn(from)
    local rect = self:At("window/page").Rect
    self.home = self.home or rect.AnchoredPosition
    CS.Orrin.Tween.Kill(rect)
    rect.AnchoredPosition = self.home + Vector2(from, 0)
    rect:AnchorTo(self.home, SECONDS)
end

-- The names under which the template's `PageView` hands over the drags.
function Pages:OnBeginDrag() end

function Pages:OnEndDrag(event)
    local way = event.Position.X - event.PressPosition.X
    if self.place and math.abs(way) > FAR_ENOUGH then
        self:Turn(self.place + (way < 0 and 1 or -1))
    end
end

return Pages
