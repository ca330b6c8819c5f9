-- Links to the places where players meet.
local Links = require("Game/Lobby/Community")
local App = CS.Orrin.App

local HEAD, LINK = 320, 152

local Community = require("Game/UI/Base/Window").extend()

function Community:Fill()
    local links = Links.Links()
    self:At("window").Rect.Height = HEAD + LINK * #links
    self:List("links", links, function(cell, link)
        local name, address = table.unpack(link)
        cell:Text(nil, name)
        cell:Press(nil, function()
            -- Without a browser, the address can at least be shared.
            if not App.OpenAddress(address) then
                CS.Vellaro.Match3.Managers.ShareLinkManager.Instance:ShareToMoreApp(address, name, nil)
            end
        end)
    end)
end

return Community
