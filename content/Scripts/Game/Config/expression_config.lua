-- Emotes: type 1 shows an animated picture, type 2 a short text. 900 is a still picture.
local PICTURE, TEXT = 1, 2

local rows = { each = { "ConfigImages/{icon}.png" }, { id = 900, type = PICTURE, icon = "Emote_900", info = "" } }
for id = 901, 906 do
    rows[#rows + 1] = { id = id, type = PICTURE, icon = "Emote_" .. id, info = "" }
end
for i, text in ipairs { "Good luck!", "Nice move!", "Oops!", "Well played!", "Hurry up!", "Wow!" } do
    rows[#rows + 1] = { id = 910 + i, type = TEXT, icon = "", info = text }
end
return rows
