-- The avatars of the profile editor. 0 is the player's own photo.
local rows = { each = { "ConfigImages/{avataIcon}.png" }, { id = 0, avataIcon = "" } }
for id = 1, 12 do
    rows[#rows + 1] = { id = id, avataIcon = "Avatar_" .. id }
end
return rows
