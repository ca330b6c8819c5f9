-- From the entry service's reply to the lobby: loads texts and tables during the log-in, then opens the first page.
local Match3 = CS.Vellaro.Match3
local Configs = Match3.Managers.ConfigResourceLoader.Instance
local Http = Match3.Services.HttpService.Instance
local Defines = Match3.Defines
local Tools = CS.Vellaro.Tools.TansyTools.Instance
local Errors = Match3.Managers.ErrorCodeManager.Instance

local Missed, ServerDown = require("Game/Lobby/Missed"), require("Game/Lobby/ServerDown")

-- How the statistics number the steps on the way to the lobby.
local STEPS = { language = "1002", pictures = "1004", tables = "1005", servers = "1006", login = "1016", player = "1018", ready = "1024" }
local NO_ANSWER = -10

local Start = {}
local left

local function report(step)
    local log = Match3.SignalBus.OnLogFront
    if log then
        log(STEPS[step])
    end
end

local function progress(value)
    local loading = CS.Orrin.Scenes.FindByName("Loading")
    local bar = loading and loading:GetComponentInChildren(CS.Vellaro.Match3.Views.UIProgressView)
    if bar then
        bar:SetProgress(value, true)
    end
end

local function done()
    left = left - 1
    progress(0.9 - left * 0.2)
    if left == 0 then
        report("ready")
        require("Game/Lobby/Lobby").Open("MainLoading")
    end
end

-- The player can't fix this: shows the reason and a button to quit.
function Start.Fail(why)
    CS.Vellaro.Tools.VLDebug.LogError("The game cannot start: " .. why)
    Tools:OpenTip("start.failed", "start.failed.doc", "home.quit.yes", CS.Orrin.App.Quit, "\n" .. why:match("[^\n]*"))
end

function Start.Begin(app, entry)
    report("servers")
    local servers, urls = entry.servers, Defines.HttpVal
    urls.Uri, urls.DoorServer = servers.hall, servers.hall
    urls.NotificationUrl = servers.notice or servers.hall
    urls.IMUri, urls.BattleUri = servers.chat or "", servers.gateway or ""
    Http:Init()
    Http:SetHeaders("", app.app_version, app.resource_version)
    require("Game/Lobby/NewVersion").Note(app.app_version, entry.announcement)
    Configs:Init()
    Configs:LoadInitResource(function() report("pictures") end)
    left = 2
    Configs:InitLocale(function()
        report("language")
        Configs:LoadResource(function()
            report("tables")
            if Configs.LoadError ~= "" then
                Start.Fail(Configs.LoadError)
            else
                done()
            end
        end)
    end)
    if app.channel_login then
        Start.LogInAtChannel(function() Start.LogIn(done) end)
    else
        Start.LogIn(done)
    end
end

-- If the channel that distributes the game has accounts of its own, players log in there first.
function Start.LogInAtChannel(finished)
    require("Game/Model/ModelManager").GetInstance().OnChannelAccount = finished
    CS.Orrin.Scenes.FindByName("Loading"):GetComponent(Match3.Controllers.MainLoadingController):StartKorvathLogin()
end

-- Fetches the player's record and what the lobby shows; the player can retry as often as they like.
function Start.LogIn(finished)
    local param = Match3.Datas.SLoginParam()
    param.isLogin = true
    param.uType = CS.Vellaro.Tools.FacebookAdapter.Instance:IsLogin() and Match3.Datas.UserType.Facebook or Match3.Datas.UserType.Guest
    local function failed(code, message)
        CS.Vellaro.Tools.VLDebug.LogWarning(("Log-in failed: %s %s"):format(code, message))
        if code == ServerDown.CODE then
            return ServerDown.Wait(function() Start.LogIn(finished) end)
        end
        local title, why = "connection.error.problem.tittle", "connection.error.problem.doc"
        if Errors:HasText(code) then
            title, why = "start.failed", "tip.error.code_" .. code
        end
        Tools:OpenTip(title, why, "connection.error.problem.btn", function() Start.LogIn(finished) end)
    end
    Http:UserLogin(param, function()
        report("login")
        Http.FlagName = Http.LoginResult.avatar.avatarFrame
        -- For sockets that scripts open by themselves.
        require("Game/Network/BattleWebSocketBehaviour")
        -- Brings challenges from friends, whatever page is open.
        require("Game/Network/ChatBehaviour")
        require("Game/Lobby/TeamChat").Listen()
        Match3.Managers.ChatSocketManager.Instance:StartSocket()
        Missed.Ask(function()
            Http:RequestInitInfo(function(info)
                if not (info and info.card) then
                    return failed(NO_ANSWER, "nothing about the player")
                end
                report("player")
                Http:ApplyInitInfo(info)
                finished()
            end, failed)
        end)
    end, failed)
end

return Start
