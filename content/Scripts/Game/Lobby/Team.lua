-- The player's team: joining, founding and leaving it, and its details.
local TeamChat = require("Game/Lobby/TeamChat")
local View = require("Game/UI/Base/View")
local Windows = require("Game/UI/Base/Windows")
local Match3 = CS.Vellaro.Match3
local Datas, SignalBus = Match3.Datas, Match3.SignalBus
local Http = Match3.Services.HttpService.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local OPEN, HOUSE = 1, "This house"

local Team = { OPEN = OPEN, CLOSED = 2 }

-- 0 without a team.
function Team.Id()
    return Http.LoginResult.team.tid
end

-- The team's name as players read it. The team that everyone on this machine can join was named by the server.
function Team.Name(name)
    return name == HOUSE and View.Say("team.house") or name or ""
end

function Team.IsLeader()
    return Team.Id() ~= 0 and Http.TeamInfo.ownerUid == Http.LoginResult.uid
end

local function refused(_, _)
    Tools:OpenTextTip(View.Say("game.allinfo.fail"), nil)
end

-- Fetches a team's current details from the server.
function Team.Ask(tid, done, failed)
    local param = Datas.SCommonTeamParam()
    param.tid = tid
    Http:RequestTeamInfo(param, function(team)
        if tid == Team.Id() then
            Http.TeamInfo, Http.LoginResult.teamName = team, team.t_name
        end
        done(team)
    end, failed or refused)
end

-- Opens a team's window. `team`: what is already known about it; not needed for the player's own.
function Team.Show(tid, team)
    team = team or tid == Team.Id() and Http.TeamInfo.t_name and Http.TeamInfo
    if not team then
        team = Datas.TeamInfoResult()
        team.tid = tostring(tid)
    end
    Windows.Open("JoinOrLeaveTeam", team)
end

-- Why the player can't join the team, in their language; nil if they can.
function Team.Obstacle(team)
    if Team.Id() ~= 0 then
        return View.Say("team.win.msg3")
    elseif team.t_type ~= OPEN then
        return View.Say("team.create.close")
    elseif team.item_count >= team.team_limit then
        return View.Say("team.full")
    elseif Http.LoginResult.team.max_cup < team.t_check then
        return View.Say("team.info.limited.crown", team.t_check)
    end
end

-- Makes the player a member.
local function enter(tid, joined)
    Http.LoginResult.team.tid = tid
    Match3.Managers.ChatSocketManager.Instance:EnterChatRoom(false)
    Team.Ask(tid, function()
        if SignalBus.OnJoinTeam then
            SignalBus.OnJoinTeam(tid)
        end
        joined()
    end, joined)
end

-- `failed` gets the team as it is now: it may have closed or filled up since it was shown.
function Team.Join(tid, joined, failed)
    local param = Datas.SJoinTeamParam()
    param.tid = tid
    Http:RequestJoinTeam(param, function() enter(tid, joined) end, function()
        Team.Ask(tid, function(team)
            Tools:OpenTextTip(Team.Obstacle(team) or View.Say("game.allinfo.fail"), nil)
            failed(team)
        end, function()
            refused()
            failed()
        end)
    end)
end

-- `form`: name, icon, info, open and check.
function Team.Found(form, founded, failed)
    Http:RequestCreateTeam(Team.Param(form), function(reply)
        SignalBus.OnCoinFromServer(reply.team.coin)
        enter(reply.data.tid, founded)
    end, failed)
end

function Team.Change(form, changed, failed)
    Http:RequestUpdateTeam(Team.Param(form), function() Team.Ask(Team.Id(), changed, changed) end, failed)
end

function Team.Param(form)
    local param = Datas.SCreatTeamParam()
    for key, value in pairs(form) do
        param[key] = value
    end
    param.language, param.city = Http.LoginResult.language, Http.FlagName
    return param
end

-- Runs after the native side has left the team.
function Team.Forget()
    Http.LoginResult.teamName = ""
    Match3.Managers.ChatSocketManager.Instance:QuitChatRoom()
    TeamChat.Clear()
end

-- The trophies that a team can ask of new members, up to what players can have reached.
function Team.Steps()
    return { 0, 100, 300, 600, 1000, 1500, 2000, 3000, 5000 }
end

return Team
