-- The player and their friends, best first. Each friend can be asked to play.
local Challenge = require("Game/Lobby/Challenge")
local Http = CS.Vellaro.Match3.Services.HttpService.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance

-- The window's height without friends and with them.
local LOW, HIGH = 860, 1500
local SECONDS_TO_LOOK_AGAIN = 8

local Friends = require("Game/UI/Base/Window").extend()

function Friends:Fill()
    self:Show("window/none", false)
    self:Press("window/invite", function() self:GiveWay("InviteFriends") end)
    self:Await("window/rows", Challenge.Friends, function(friends) self:ShowFriends(friends) end, Challenge.friends)
    -- Friends come and go.
    Tools:DOLoopExec(SECONDS_TO_LOOK_AGAIN, self.gameObject, function()
        Challenge.Friends(function(friends)
            if self.gameObject:IsValid() then
                self:ShowFriends(friends)
            end
        end)
    end, true)
end

function Friends:ShowFriends(friends)
    local isAlone = friends.Count == 0 or friends.Count == 1 and friends[0].uid == Http.LoginResult.uid
    self:Show("window/none", isAlone)
    self:Text("window/none", self.Say("invite.none"))
    self:At("window").Rect.Height = isAlone and LOW or HIGH
    local rows = {}
    for i = 0, isAlone and -1 or friends.Count - 1 do
        rows[#rows + 1] = friends[i]
    end
    self:List("window/rows", rows, function(cell, friend, place)
        cell:At(nil):GetComponent(CS.Vellaro.Match3.Views.UIInviteFriendsListItemView):Init(friend, place - 1)
        cell:Allow("ask", friend.online)
        cell:Press("ask", function()
            self:Close()
            Challenge.Ask(friend.uid, friend.nickname, Challenge.DUEL)
        end)
    end)
end

return Friends
