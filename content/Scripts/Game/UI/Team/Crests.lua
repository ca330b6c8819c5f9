-- Shows all crests and closes with the one pressed.
local Match3 = CS.Vellaro.Match3

local CRESTS = 12

local Crests = require("Game/UI/Base/Window").extend()

function Crests:Fill()
    local names = {}
    for number = 1, CRESTS do
        names[number] = "flag" .. number
    end
    self:Listen("OnChooseIcon", function(name) self:Close(name) end)
    self:List("window/crests", names, function(cell, name)
        cell.gameObject:GetComponent(Match3.Views.UITeamIconIteamView):Init(name)
    end)
end

return Crests
