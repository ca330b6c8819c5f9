-- A battle between two players continues when a window closes; one against the computer is forfeited. Players who come back
-- later see the result in the lobby.
local Kinds = require("Game/Battle/Kinds")
local Preferences = CS.Orrin.Preferences
local Http = CS.Vellaro.Match3.Services.HttpService.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance
local json = require("rapidjson")

local models = require("Game/Model/ModelManager").GetInstance()

local KEY = "battle_open"
local Missed = {}
local missed

local function keep(text)
    Preferences.SetString(KEY, text)
    -- The window may close at any moment.
    Preferences.Save()
end

function Missed.Begin(room, rival)
    keep(json.encode { room = room, rival = rival, isShared = Kinds.Now().isShared })
end

function Missed.End()
    keep("")
end

local function say(key, ...)
    local text = Tools:GetLocalizedString(key)
    for i, value in ipairs { ... } do
        text = text:gsub("{" .. i - 1 .. "}", (tostring(value):gsub("%%", "%%%%")))
    end
    return text
end

-- Runs before the lobby requests anything, so that it shows what the battle changed.
function Missed.Ask(answered)
    local text = Preferences.GetString(KEY)
    if text == "" then
        answered()
        return
    end
    local battle = json.decode(text)
    Http.HttpUtil:Post(CS.Vellaro.Match3.Defines.HttpVal.Uri .. "/BattleService/getBattleSettleInfo", json.encode { roomNo = battle.room, concedeStatus = true }, nil, function(data)
        battle.result = json.decode(data)
        models:SetBattleLocalEndInfoData(battle.result)
        missed = battle
        Missed.End()
        answered()
    end, function()
        -- Either the battle isn't over and can be asked about once more, or the server doesn't know it.
        local isLast = battle.wasAsked
        battle.wasAsked = true
        keep(isLast and "" or json.encode(battle))
        answered()
    end, CS.Vellaro.Tools.HttpRetryType.SilentLimitRetry)
end

function Missed.Tell()
    if missed then
        local result = missed.result
        local key = missed.isShared and "missed.mate"
            or result.win and (result.rewardCup > 0 and "missed.won" or "missed.won.friend")
            or result.rewardCup < 0 and "missed.lost" or "missed.even"
        Tools:OpenCommonTip(say("missed.title"), say(key, missed.rival, math.abs(result.rewardCup)), say("win.btn.yes"), nil)
        missed = nil
    end
end

return Missed
