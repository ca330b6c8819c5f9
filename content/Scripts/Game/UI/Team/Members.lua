-- The members of the player's team, this week's best first. The page sets `turn(isTalk)`.
local Team = require("Game/Lobby/Team")
local TeamChat = require("Game/Lobby/TeamChat")
local Match3 = CS.Vellaro.Match3
local Configs = Match3.Managers.ConfigResourceLoader.Instance
local Http = Match3.Services.HttpService.Instance

local Members = require("Game/UI/Base/View").extend()

-- The server's last reply.
local known

function Members:Init()
    self:Press("head", function() self.turn(true) end)
    self:Press("head/turn", function() self.turn(true) end)
    self:Press("head/info", function() Team.Show(Team.Id()) end)
    self:Picture("head/turn/icon", "UI/chat.png")
    self.view._teamName.Text = Team.Name(Http.LoginResult.teamName)
    local function show(team)
        known = team
        self:ShowMembers(team)
    end
    self:Await(self.view._pageScroller, function(done, failed) self:RequestMembers(Team.Id(), done, failed) end, show,
        known and known.tid == Team.Id() and known)
    TeamChat.changed = function(isRoom)
        if isRoom then
            self:RequestMembers(Team.Id(), show)
        end
    end
end

function Members:RequestMembers(tid, done, failed)
    local param = Match3.Datas.SCommonTeamParam()
    param.tid = tid
    Http:RequestTeamItemsList(param, function(team)
        if self.gameObject:IsValid() then
            done(team)
        end
    end, failed or function() end)
end

function Members:ShowMembers(team)
    local view, members = self.view, {}
    view._teamName.Text, view._teamStar.Text = Team.Name(team.t_name), tostring(team.totalStar)
    view._teamNumber.Text = self.Say("team.members", team.item_count, team.team_limit)
    view._teamIcon.Sprite = Configs:GetTeamIconImage(team.t_icon)
    for i = 0, team.item.Count - 1 do
        members[i + 1] = team.item[i]
    end
    table.sort(members, function(one, other)
        if one.star ~= other.star then
            return one.star > other.star
        end
        return one.cup > other.cup or one.cup == other.cup and one.uid < other.uid
    end)
    self:List(view._pageScroller, members, function(cell, member, place)
        cell.gameObject:GetComponent(Match3.Views.UITeammateListDisplayView):Init(member, place)
    end)
end

return Members
