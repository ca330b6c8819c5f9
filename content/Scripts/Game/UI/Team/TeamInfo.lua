-- A team's details. Players can join other teams or leave their own; leaders can edit theirs.
local Team = require("Game/Lobby/Team")
local Windows = require("Game/UI/Base/Windows")
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance

local TeamInfo = require("Game/UI/Base/Window").extend()

function TeamInfo:Fill(team)
    self.tid = math.tointeger(tonumber(team.tid))
    self:Press("window/join", self.Join)
    self:Press("window/own/leave", self.AskToLeave)
    self:Press("window/own/edit", function()
        Windows.Open("TeamEdit", self.view.activeTeamInfo, function(hasChanged)
            if hasChanged and self.gameObject:IsValid() then
                self:ShowTeam(CS.Vellaro.Match3.Services.HttpService.Instance.TeamInfo)
            end
        end)
    end)
    if team.t_name then
        return self:ShowTeam(team)
    end
    for _, part in ipairs { "own", "join", "why" } do
        self:Show("window/" .. part, false)
    end
    self:Await("window", function(done, failed) Team.Ask(self.tid, done, failed) end, function(answer) self:ShowTeam(answer) end)
end

function TeamInfo:ShowTeam(team)
    local view = self.view
    view.activeTeamInfo = team
    view._teamName.Text, view._teamDesc.Text = Team.Name(team.t_name), team.t_desc or ""
    view._teamIcon.Sprite = Configs:GetTeamIconImage(team.t_icon)
    view._members.Text = ("%d / %d"):format(team.item_count, team.team_limit)
    view._teamType.Text = self.Say(team.t_type == Team.OPEN and "team.create.open" or "team.create.close")
    for label, number in pairs { _seasonStar = team.seasonStar, _lastSeasonStar = team.lastSeasonStar, _weeklyHelps = team.weekGiveCards, _requiredLevel = team.t_check } do
        view[label].Text = tostring(number)
    end
    local isOwn, obstacle = self.tid == Team.Id(), Team.Obstacle(team)
    self:Show("window/own", isOwn)
    self:Show("window/own/edit", Team.IsLeader())
    self:Show("window/join", not isOwn and not obstacle)
    self:Show("window/why", not isOwn and obstacle)
    self:Text("window/why", obstacle or "")
end

function TeamInfo:Join()
    self:Allow("window/join", false)
    Team.Join(self.tid, function()
        self:Close()
    end, function(now)
        if self.gameObject:IsValid() then
            self:Allow("window/join", true)
            self:ShowTeam(now or self.view.activeTeamInfo)
        end
    end)
end

function TeamInfo:AskToLeave()
    local name = Team.Name(self.view.activeTeamInfo.t_name)
    Windows.Open("Ask", {
        title = self.Say("team.leave"), words = self.Say("team.leave.doc", name), yes = self.Say("team.leave"), no = self.Say("home.quit.no"),
    }, function(answer)
        if answer and self.gameObject:IsValid() then
            self.view:OnLeaveTeam()
        end
    end)
end

return TeamInfo
