-- The player's team, and the ways to see one.
local Match3 = CS.Vellaro.Match3
local Datas = Match3.Datas
local Http = Match3.Services.HttpService.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local Team = {}

-- 0 for none.
function Team.Id()
    return Http.LoginResult.team.tid
end

function Team.IsLeader()
    return Http.TeamInfo ~= nil and Http.TeamInfo.ownerUid == Http.LoginResult.uid
end

function Team.Ask(tid, done, failed)
    local param = Datas.SCommonTeamParam()
    param.tid = tid
    Http:RequestTeamInfo(param, done, function()
        Tools:OpenTextTip(Tools:GetLocalizedString("game.allinfo.fail"), nil)
        if failed then
            failed()
        end
    end)
end

-- Opens a team's window.
function Team.Show(tid)
    Team.Ask(tid, function(team) require("Game/UI/Base/Windows").Open("JoinOrLeaveTeam", team) end)
end

return Team
