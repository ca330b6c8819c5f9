-- One look in the row.
local Windows = require("Game/UI/Base/Windows")

local LookCell = require("Game/UI/Base/View").extend()

function LookCell:UpdateContent(skin)
    self:Picture("card", skin.skin_icon)
    self:Press("card/info", function() Windows.Open("SkinInfoView", skin) end)
end

return LookCell
