-- What a season is about, page by page.
local Events = require("Game/Lobby/Events")

local SeasonInfo = require("Game/UI/Base/Window").extend()

function SeasonInfo:Fill()
    Events.Seen(Events.SEASON)
    local view = self.gameObject:GetComponent(CS.Vellaro.Match3.Views.UINewSeasonInfoView)
    local pages = view.uIInfoPageController
    pages:Init()
    for place, button in ipairs(view._nextBtns) do
        self:Press(button, function()
            if place < pages.maxPage - 1 then
                pages:ToNextPage()
            else
                self:Close()
            end
        end)
    end
end

return SeasonInfo
