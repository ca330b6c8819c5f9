-- Teams that have room.
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance

local Teams = require("Game/UI/Base/View").extend { none = "team.none", explains = true }

-- With no more teams than this, there is room to explain what a team is for.
local FEW = 3

-- The last full list from the server.
local known

function Teams:Init()
    self:RequestTeamList()
end

-- `word`: part of the name; without it, all teams are listed.
function Teams:RequestTeamList(word)
    local param = Match3.Datas.SGetTeamListParam()
    param.search = word or ""
    self:Await(self.view._pageScroller, function(done, failed) Http:RequestTeamList(param, done, failed) end, function(reply)
        if not word then
            known = reply
        end
        self:ShowTeams(reply.team)
    end, not word and known)
end

function Teams:ShowTeams(all)
    local view, teams = self.view, {}
    view._teamInfoList = all
    for i = 0, all and all.Count - 1 or -1 do
        teams[i + 1] = all[i]
    end
    self:Text("none", #teams == 0 and self.Say(self.none) or "")
    if self.explains then
        self:Show("few", #teams <= FEW)
    end
    self:List(view._pageScroller, teams, function(cell, team)
        cell.gameObject:GetComponent(Match3.Views.UITeamListDisplayView):Init(team)
    end)
end

return Teams
