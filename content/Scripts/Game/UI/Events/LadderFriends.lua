-- How far up the ladder the player and their friends are.
local LadderFriends = require("Game/UI/Base/View").extend()

function LadderFriends:Init(look)
    self.look = look
end

function LadderFriends:RefreshRankList(reply)
    local friends = {}
    for _, friend in ipairs(reply.friendRank) do
        friends[#friends + 1] = friend
    end
    self:List("list", friends, function(cell, friend, place)
        cell.gameObject:GetComponent(CS.Vellaro.Match3.Views.UIPPRankItem):Init(friend, self.look, place - 1)
    end)
end

function LadderFriends:Close()
    self:Show(nil, false)
end

return LadderFriends
