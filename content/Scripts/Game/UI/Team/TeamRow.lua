-- A team in a list. Its button joins at once; a press beside it shows the team's details.
local Team = require("Game/Lobby/Team")
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance

local TeamRow = require("Game/UI/Base/View").extend()

function TeamRow:Init(team)
    local view, tid = self.view, math.tointeger(tonumber(team.tid))
    self.tid, view.SelfteamInfoResult = tid, team
    view._teamName.Text, view._starCount.Text = Team.Name(team.t_name), tostring(team.totalStar)
    view._teamPeopleNumber.Text = self.Say("team.members", team.item_count, team.team_limit)
    view._teamIconImage.Sprite = Configs:GetTeamIconImage(team.t_icon)
    -- Members know that they can't join another team.
    local obstacle = Team.Obstacle(team)
    self:Show("join", not obstacle)
    self:Text("why", Team.Id() == 0 and obstacle or "")
    self:Allow("join", true)
    self:Press(nil, function() Team.Show(tid, team) end)
    self:Press("join", function()
        self:Allow("join", false)
        Team.Join(tid, function() end, function(now)
            if self.gameObject:IsValid() and self.tid == tid then
                self:Init(now or team)
            end
        end)
    end)
end

return TeamRow
