-- The ways into the lobby and out of it, and what its pages share.
local Match3, Orrin = CS.Vellaro.Match3, CS.Orrin
local Configs = Match3.Managers.ConfigResourceLoader.Instance
local Http = Match3.Services.HttpService.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance
local Choice = require("Game/Lobby/Choice")

-- `shown`: the numbers last seen, from which new ones count up.
local Lobby = { shown = {} }

-- The open windows, the topmost last.
local windows = {}
local isAsking = false

-- `from` is the scene to leave.
function Lobby.Open(from)
    Configs:LoadPageResource(function()
        Configs:LoadScene("MainPage", from, function()
            local page = Match3.MainPageController.Instance
            windows, isAsking = {}, false
            page.OnBackCheckAction = Lobby.Back
            Match3.SignalBus.OnOpenNetTipWindow = function(title, content, button, closed)
                Tools:OpenNetTip(title, content, button, closed)
            end
            page.HomePagePresenter:Init()
            Lobby.CloseLoading()
            Orrin.Log.Info("The lobby is open")
        end)
    end)
end

-- The start-up's picture goes behind a curtain once the first page stands behind it.
function Lobby.CloseLoading()
    local loading = Orrin.Scenes.FindByName("Loading")
    if loading then
        loading:GetComponent(Orrin.CanvasGroup).CatchesPointer = false
        local curtain = loading:Find("curtain"):GetComponent(Orrin.CanvasGroup)
        local pictures = loading:Find("pictures")
        Orrin.Sequence.Create()
            :Append(Orrin.Tween.Value(0, 1, 0.14, function(alpha) curtain.Alpha = alpha end))
            :AppendCallback(function() pictures:SetActive(false) end)
            :Append(Orrin.Tween.Value(1, 0, 0.24, function(alpha) curtain.Alpha = alpha end))
            :OnComplete(function() Orrin.EngineObject.Destroy(loading) end)
    end
end

function Lobby.Play(sound)
    local play = Match3.SignalBus.OnPlayAudio
    if play then
        play(sound)
    end
end

-- A window of the lobby, above the page. Its script closes it; `closed` runs then.
function Lobby.OpenWindow(name, closed)
    local template = Configs:GetHomeUIPrefab(name)
    local window = Orrin.Templates.Instantiate(template, Match3.MainPageController.Instance.Transform)
    local script = window:GetComponent(CS.ZEPHEngine.Lua.LuaObjectBehaviour)
    script:InitBinder()
    script.Table.closed = closed
    windows[#windows + 1] = script.Table
    script:CallAction("Open")
end

-- The back key closes the topmost window; without one it asks whether the player wants to leave.
function Lobby.Back()
    if #windows > 0 then
        Lobby.CloseWindow(windows[#windows])
    elseif not isAsking and not require("Game/Lobby/Search").IsOpen() then
        isAsking = true
        Tools:OpenTipWithTwoBtn("home.quit", "home.quit.doc", "home.quit.no", function() isAsking = false end,
            "home.quit.yes", Orrin.App.Quit)
    end
end

function Lobby.CloseWindow(window)
    for i = #windows, 1, -1 do
        if windows[i] == window then
            table.remove(windows, i)
        end
    end
    Lobby.Play("AL_Normal_Click")
    Orrin.EngineObject.Destroy(window.root)
    if window.closed then
        window.closed()
    end
end

-- A picture of the game's own tables, when it has arrived.
function Lobby.ShowPicture(object, name)
    Configs:LoadAssetAsync(object, Match3.Managers.AssetType.ConfigImage, name, function(sprite)
        object:GetComponent(Orrin.Image).Sprite = sprite
    end)
end

-- The player's picture, by its name in the tables.
function Lobby.AvatarName()
    local avatar = Http.LoginResult.avatar.avatar or ""
    return avatar ~= "" and avatar or "Avatar_1"
end

function Lobby.Avatar(name)
    return Configs:GetUserLocalIconImage(name or Lobby.AvatarName())
end

-- With the player's choice. The card of both sides covers the change of scenes; `failed` runs when no battle comes of it.
function Lobby.StartBattle(failed)
    local BattleStart, Search = require("Game/Battle/BattleStart"), require("Game/Lobby/Search")
    local perks = CS.System.Collections.Generic.List(CS.System.Int32)()
    for _, perk in ipairs(Choice.Perks()) do
        perks:Add(perk)
    end
    local function giveUp()
        Search.Close()
        failed()
    end
    Http.UserIcon = Lobby.Avatar()
    Search.Open(function()
        BattleStart.GiveUp()
        giveUp()
    end)
    BattleStart.stage = Search
    local start = Choice.Mode() == "player" and BattleStart.Find or BattleStart.Play
    start(Choice.Card(), perks, function(code, message)
        CS.Vellaro.Tools.VLDebug.LogWarning(("No battle: %s %s"):format(code, message))
        Tools:OpenTip("error.find.failed.tittle", "error.find.failed.doc", "error.find.failed.btn", giveUp)
    end)
end

return Lobby
