-- A friend in the list. The player's own row has another colour and no button for a challenge.
local Lobby = require("Game/Lobby/Lobby")
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance

local FriendRow = require("Game/UI/Base/View").extend()

function FriendRow:Init(friend, index)
    local view, isOwn = self.view, friend.uid == Http.LoginResult.uid
    view._rankData, view.Uid = friend, friend.uid
    view._rankNumberView:Show(index)
    view._selfBg:SetActive(isOwn)
    view._otherBg:SetActive(not isOwn)
    view._teamNameText.Text = Lobby.TeamName(friend.uid, friend.teamName) or self.Say("rank.noteam")
    view._cupText.Text = tostring(friend.cup)
    self:Show("ask", not isOwn)
    self:Press(nil, function()
        if Match3.SignalBus.OnPlayerInfoViewOpen then
            Match3.SignalBus.OnPlayerInfoViewOpen(friend.uid)
        end
    end)
    self:UpdateNickNameAndAvatar()
end

function FriendRow:UpdateNickNameAndAvatar()
    local view = self.view
    local friend = view._rankData
    view._nickNameTxt.Text = friend.nickname or ""
    view.imgUrl = friend.icon
    self:Picture(view._iconImage, friend.uid == Http.LoginResult.uid and "ConfigImages/" .. Lobby.AvatarName() .. ".png" or friend.icon)
end

return FriendRow
