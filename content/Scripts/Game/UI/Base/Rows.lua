-- A window with a list. Subclasses provide the content: `Items()` returns a list, `Row(cell, item, place)` fills a cell, and
-- `none` is the text key for an empty list. `Refresh` updates it.
local Rows = require("Game/UI/Base/Window").extend { none = "" }

function Rows:Fill()
    self:Refresh()
end

function Rows:Refresh()
    local items = self:Items()
    self:Text("window/none", #items == 0 and self.Say(self.none) or "")
    self:List("window/rows", items, function(cell, item, place) self:Row(cell, item, place) end)
end

return Rows
