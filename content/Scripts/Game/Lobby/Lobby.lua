-- The ways into the lobby and out of it, and what its pages share.
local Match3, Orrin = CS.Vellaro.Match3, CS.Orrin
local Configs = Match3.Managers.ConfigResourceLoader.Instance
local Http = Match3.Services.HttpService.Instance

local FIRST_AVATAR, AVATARS = 1, 12

-- `shown`: the numbers last seen, from which new ones count up.
local Lobby = { shown = {} }

-- `from` is the scene to leave.
function Lobby.Open(from)
    Configs:LoadPageResource(function()
        Configs:LoadScene("MainPage", from, function()
            Match3.MainPageController.Instance.HomePagePresenter:Init()
            Lobby.CloseLoading()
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
    script:CallAction("Open")
end

function Lobby.CloseWindow(window)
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

function Lobby.AvatarCount()
    return AVATARS
end

-- The player's number; players who never chose one get one by their id.
function Lobby.AvatarNumber()
    local login = Http.LoginResult
    local chosen = tonumber(login.avatar and login.avatar.avatar or "")
    return chosen or FIRST_AVATAR + (tonumber(login.uid) or 0) % AVATARS
end

function Lobby.Avatar()
    return Orrin.Assets.Load(Orrin.Sprite, ("ConfigImages/Avatar_%d.png"):format(Lobby.AvatarNumber()))
end

-- With the player's choice; `failed` runs when no battle comes of it.
function Lobby.StartBattle(failed)
    local Choice = require("Game/Lobby/Choice")
    local perks = CS.System.Collections.Generic.List(CS.System.Int32)()
    for _, perk in ipairs(Choice.Perks()) do
        perks:Add(perk)
    end
    require("Game/Battle/BattleStart").Play(Choice.Card(), perks, function(code, message)
        CS.Vellaro.Tools.VLDebug.LogWarning(("No battle: %s %s"):format(code, message))
        CS.Vellaro.Tools.TansyTools.Instance:OpenTip("error.find.failed.tittle", "error.find.failed.doc", "error.find.failed.btn", failed)
    end)
end

return Lobby
