-- The trophies that unlock each thing, and the tutorial level before which it is hidden. Pages, badges, other tables and
-- the server read this. If several things unlock at once, they are shown in this order.
local rows = { key = "name", defaults = { lesson = 0 } }

local function opens(name, cups, lesson)
    rows[#rows + 1] = { name = name, cups = cups, lesson = lesson }
    rows[name] = cups
end

opens("pages", 0, 3)
opens("characters", 0, 3)
opens("perks", 0, 4)
opens("sides", 0, 5)
opens("road", 60)
opens("wheel", 60)
opens("album", 100)
opens("season", 150)
opens("videos", 100)
opens("events", 200)
opens("offers", 200)
opens("superWheel", 200)
opens("rules", 240)
opens("team", 300)
opens("ladder", 400)
opens("cup", 600)
return rows
