-- The player, their coins and trophies, and the windows that these open.
local Goods = require("Game/UI/Base/Goods")
local Lobby = require("Game/Lobby/Lobby")
local Windows = require("Game/UI/Base/Windows")
local Http = CS.Vellaro.Match3.Services.HttpService.Instance

local SECONDS_TO_ARRIVE = 1.2

local Player = require("Game/UI/Base/View").extend()

function Player:Init()
    local view = self.view
    self.counted = {}
    self.flight = self.flying:GetComponent(CS.ZEPHEngine.Lua.LuaObjectBehaviour).Table
    self:Press(view._settingBtn, function() Windows.Open("Menu") end)
    self:Press(self.cup, function()
        Windows.Open("Ask", { title = self.Say("trophies.title"), words = self.Say("trophies.doc"), picture = "UI/cup.png" })
    end)
    self:Press(view._clickCoin, function() Lobby.Pages():Open("shop", "coins") end)
    self:Press(view._clickInfo, function() Windows.Open("Profile") end)
    self:Listen("OnCoinFadeChanged", function() self:Count(view._userCoin, "coins", Http.LoginResult.team.coin, true) end)
    self:Refresh()
end

function Player:Refresh()
    local login, view = Http.LoginResult, self.view
    self.nickName.Text = login.nickName
    view._userImg.Sprite = Lobby.Avatar()
    self:Count(view._userCoin, "coins", login.team.coin)
    self:Count(view._userCrown, "cups", login.team.g_cup)
end

-- A battle's earnings fly to their counter, which then counts up. Other goods fly by themselves: `isFlying`.
function Player:Count(label, name, value, isFlying)
    -- If it were set again, the new number would show before the goods arrive.
    if self.counted[name] == value then
        return
    end
    self.counted[name] = value
    local before = Lobby.shown[name] or value
    Lobby.shown[name] = value
    label.Text = tostring(before)
    if before ~= value then
        local arrival = isFlying and SECONDS_TO_ARRIVE or self.flight:Fly(name, value > before)
        Goods.Count(label, before, value, label.Transform.Parent:Find("icon"), arrival)
    end
end

return Player
