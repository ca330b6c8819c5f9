-- Puts the guide's bubble next to what she is talking about, on the overlay that all screens share. Positions are in world
-- units, each 100 units of the screen.
local Match3, Orrin = CS.Vellaro.Match3, CS.Orrin
local Manager = Match3.Managers.TutorialManager
local Window = require("Game/UI/Base/Window")
local Tools = CS.Vellaro.Tools.TansyTools.Instance
local Vector2, Vector3 = CS.System.Numerics.Vector2, CS.System.Numerics.Vector3

local WIDTH, HEIGHT, EDGE, UNITS = 7.6, 2, 0.2, 100
-- Over the whole title of a page, as a long one would be cut beside it, and above the page's tabs or a window.
local HEAD_X, HEAD_EDGE = -1.4, 0.08

local Bubble = {}

-- The corners of a UI rectangle.
function Bubble.Box(rect)
    local middle, size = rect.Center, rect.Size
    local x, y = size.X / UNITS / 2, size.Y / UNITS / 2
    return middle.X - x, middle.Y - y, middle.X + x, middle.Y + y
end

-- `screen` holds the overlay. The bubble goes above the place, or below it if there is no room; it stays on the screen and
-- points at the place. Without a place it appears at the very top, where it covers nothing that can be pressed.
function Bubble.Speak(screen, words, left, low, right, high)
    local view, half = Orrin.View.Center, Orrin.View.HalfSize
    local middle, edge, tip = view.X + (Window.Top() and 0 or HEAD_X), view.Y + half.Y, Match3.Direction.None
    if left then
        local isAbove = high + HEIGHT < view.Y + half.Y
        middle, edge, tip = (left + right) / 2, isAbove and high or low, isAbove and Match3.Direction.Down or Match3.Direction.Up
    end
    Manager.Instance:ShowDialogPop(Vector2(middle, edge), Tools:GetLocalizedString(words), tip, middle, true)
    local bubble = screen.Object:GetComponentInChildren(Match3.Views.UITutorialClickView, true).Object:GetComponentInChildren(Match3.Views.UITutorialDialogPop, true)
    local room = half.X - EDGE - WIDTH / 2
    local x = math.max(view.X - room, math.min(view.X + room, middle))
    local y = bubble.Transform.Position.Y
    if not left then
        Orrin.Layout.RebuildNow(bubble.Rect)
        y = edge - HEAD_EDGE - bubble.Rect.Height / UNITS / 2
    end
    bubble.Transform.Position = Vector3(x, y, 0)
    Match3.SignalBus.OnPlayAudio("AL_guide")
end

return Bubble
