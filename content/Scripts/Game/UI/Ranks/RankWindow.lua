-- The leaderboards in a window, which opens above any page. Each list is requested when the player first looks at it.
local Sheets = require("Game/UI/Common/Sheets")

local RankWindow = require("Game/UI/Base/Window").extend()

function RankWindow:Fill()
    local view = self.view
    local pages = { view._globalRankPage, view._countryRankPage, view._teamRankPage }
    local loaded = { "_globalRankIsLoad", "_countryRankIsLoad", "_teamRankIsLoad" }
    for _, page in ipairs(pages) do
        page:Init()
        page:GetComponent(CS.ZEPHEngine.Lua.LuaObjectBehaviour).Table.wait = self.wait
    end
    Sheets.In(self, { "window/world", "window/country", "window/teams" }, function(chosen)
        for place, page in ipairs(pages) do
            page.Object:SetActive(place == chosen)
        end
        if not view[loaded[chosen]] then
            view[loaded[chosen]] = true
            pages[chosen]:ShowRank()
        end
    end)(1)
end

return RankWindow
