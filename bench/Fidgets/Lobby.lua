-- The scripts' side of `LobbyFidgets`.
local Match3 = CS.Vellaro.Match3
local BattleStart, Lobby, Search = require("Game/Battle/BattleStart"), require("Game/Lobby/Lobby"), require("Game/Lobby/Search")
local Challenge, Json = require("Game/Lobby/Challenge"), require("rapidjson")
local Tools = CS.Vellaro.Tools.TansyTools.Instance
local Back = Match3.Managers.MobileTaskManager.Instance

local SECONDS_TO_SEARCH = 4
local SECONDS_TO_OPEN, TEXTS_BETWEEN_FAULTS = 8, 150

-- Nobody is ever found, so the player stays in the lobby.
local search = 0

function BattleStart.Play(_, _, failed)
    search = search + 1
    local own = search
    Tools:DOLateExec(SECONDS_TO_SEARCH, function()
        if own == search then
            failed(0, "nobody")
        end
    end)
end
BattleStart.Find = BattleStart.Play
require("Game/Tutorial/Lessons").Practise = function() end

function BattleStart.GiveUp()
    search = search + 1
end

local Fidgets = {}

-- Whether nothing covers the first page, not even a window that is still closing.
function Fidgets.IsFree()
    return not Back.IsAnyShown and not Search.IsOpen() and Lobby.Pages().current == "home"
        and not CS.Orrin.PointerEvents.IsResting
end

-- Windows with a video or a purchase, which random presses rarely reach.
local TEMPTING = { "AdStageReward", "Sign", "Spin", "LocalIce", "SuperSale" }

function Fidgets.Tempt(number)
    if Fidgets.IsFree() then
        require("Game/UI/Base/Windows").Open(TEMPTING[number % #TEMPTING + 1])
    end
end

-- A friend who challenges the player at any moment, and stops waiting now and then. `answers` counts the player's own ones.
local INVITATION, ANSWER, KINDS = 61, 62, { "", "9", "11" }
Fidgets.answers = 0

local function hear(type, value, words)
    private(Match3.Managers.ChatSocketManager.Instance):OnReceiveMsg(Json.encode {
        type = type, uid = "7", nick = "Night Owl", icon = "", value = value, msg = words, time = tostring(Tools:GetTimeStamp(false)),
    })
end

hotfix(Match3.Services.ChatService, "BattleResponseFriendsMatch", function(_, friend)
    if Challenge.IsAsked(friend) then
        Fidgets.answers = Fidgets.answers + 1
    end
end)

-- True if the player sees the challenge.
function Fidgets.Challenge(number)
    if Challenge.IsAsked() then
        hear(ANSWER, 0, "")
        return false
    end
    hear(INVITATION, 1200, KINDS[number % #KINDS + 1])
    return Challenge.IsAsked()
end

-- What covers the page, the newest last.
function Fidgets.Shown()
    local names = { Lobby.Pages().current }
    for _, record in pairs(private(Back)._popupRecordWrappers) do
        local view = record:MonoBase() or record.LuaPopup
        if record:CheckIsMonoShowing() then
            names[#names + 1] = view.Object.Name
        end
    end
    return table.concat(names, " > ") .. (Back.IsEnabled and "" or ", back key off")
end

-- From now on, a text now and then raises an error, unless the lobby has just opened.
function Fidgets.Fail(player)
    math.randomseed(player)
    local View, page, since = require("Game/UI/Base/View"), nil, 0
    local say = View.Say
    function View.Say(...)
        if page ~= Match3.MainPageController.Instance then
            page, since = Match3.MainPageController.Instance, CS.Orrin.Time.Now
        end
        if CS.Orrin.Time.Now - since > SECONDS_TO_OPEN and math.random(TEXTS_BETWEEN_FAULTS) == 1 then
            error("a fault")
        end
        return say(...)
    end
end

return Fidgets
