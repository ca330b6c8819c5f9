-- The leaderboards page; its native side opens and fills them.
local Sheets = require("Game/UI/Common/Sheets")

local RankPage = require("Game/UI/Base/View").extend()

-- The native side calls this too, before it begins.
function RankPage:Init()
    if self.hasBegun then
        return
    end
    self.hasBegun = true
    self.sheets = Sheets.In(self, { "tabs/world", "tabs/country", "tabs/teams" })
    self.view:Init()
end

-- Back on the page: requests lists again that are out of date.
function RankPage:Shown()
    for _, page in ipairs { self.view._globalRankPage, self.view._countryRankPage, self.view._teamRankPage } do
        if page.Object.ActiveSelf then
            page:GetComponent(CS.ZEPHEngine.Lua.LuaObjectBehaviour).Table:Check()
        end
    end
end

return RankPage
