-- The way to everything that has no page of its own.
local Windows = require("Game/UI/Base/Windows")
local Unlock = require("Game/Lobby/Unlock")
local Tools = CS.Vellaro.Tools.TansyTools.Instance

-- Window, picture and text; what unlocks it, and its dot.
local ENTRIES = {
    { "Sign", "UI/gift.png", "menu.sign", dot = "sign" },
    { "Spin", "ConfigImages/Item_4.png", "menu.wheel", opens = "wheel", dot = "spin" },
    { "AdStageReward", "UI/play.png", "menu.videos", opens = "videos", dot = "videos" },
    { "FriendView", "UI/friends.png", "menu.friends", dot = "friends" },
    { "InviteFriends", "UI/mail.png", "menu.invite", dot = "invite" },
    { "Emotes", "UI/chat.png", "menu.emotes" },
    { "Ranks", "UI/cup.png", "map.bar.rank" },
    { "News", "UI/bell.png", "menu.news", dot = "news" },
    { "Help", "UI/info.png", "menu.help" },
    { "Settings", "UI/settings.png", "home.settings" },
}

local COLUMNS, HEAD, ROW = 2, 200, 226

local Menu = require("Game/UI/Base/Window").extend()

function Menu:Fill()
    local dots = require("Game/Managers/RedBadgeManager").GetInstance()
    local there = {}
    for _, entry in ipairs(ENTRIES) do
        if Windows.Has(entry[1]) then
            there[#there + 1] = entry
        end
    end
    self:At("window").Rect.Height = HEAD + ROW * math.ceil(#there / COLUMNS)
    self:List("cells", there, function(cell, entry)
        local name, picture, words = table.unpack(entry)
        local isOpen = not entry.opens or Unlock.IsOpen(entry.opens)
        cell:Picture("icon", picture)
        cell:Text("name", self.Say(words))
        cell:Show("lock", not isOpen)
        dots:Show(cell, "dot", isOpen and entry.dot or nil)
        cell:Press(nil, function()
            if isOpen then
                self:GiveWay(name)
            else
                Tools:OpenTextTip(self.Say("spin.unlock", Unlock.At(entry.opens)), nil)
            end
        end)
    end)
end

return Menu
