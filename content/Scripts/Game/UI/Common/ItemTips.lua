-- Puts the lobby's info bubble next to what it explains: above it, or below if there is no room. The variants with "_rect"
-- keep clear of the whole rectangle, the others only of its middle.
local Layout = CS.Orrin.Layout
local Vector2, Vector3 = CS.System.Numerics.Vector2, CS.System.Numerics.Vector3

-- The program's widths are for a screen half as wide.
local WIDTH_SCALE = 2.5
local GAP, EDGE = 24, 20

local ItemTips = require("Game/UI/Base/View").extend()

function ItemTips:Init() end

function ItemTips:Put(target, isRect, width)
    local bubble, layer = self.info.transform, self.transform
    bubble.Width = width * WIDTH_SCALE
    Layout.RebuildNow(bubble)
    local rect = target.Object.Rect
    local half = isRect and rect and rect.Height / 2 or 0
    local middle = layer:ToLocalPoint(rect and rect.Center or target.Position)
    local reach = half + GAP + bubble.Height / 2
    local y = middle.Y + reach
    if y + bubble.Height / 2 > layer.Max.Y - EDGE then
        y = middle.Y - reach
    end
    local room = layer.Max.X - EDGE - bubble.Width / 2
    bubble.LocalPosition = Vector3(math.max(-room, math.min(room, middle.X)), y, 0)
end

for _, form in ipairs { "", "_rect" } do
    ItemTips["showClickInfo" .. form] = function(self, target, id, count, scale, width)
        self.info:showClickInfo(id, count, scale)
        self:Put(target, form ~= "", width)
    end
    ItemTips["showLocalizInfo" .. form] = function(self, target, key, scale, width)
        self.info:ShowLocalizInfo(key, scale)
        self:Put(target, form ~= "", width)
    end
end

function ItemTips:showLocalizStr_rect(target, text, scale, width)
    self.info:Write("", text, scale)
    self:Put(target, true, width)
end

return ItemTips
