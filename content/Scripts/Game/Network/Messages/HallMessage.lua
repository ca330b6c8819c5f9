-- The hall requests that scripts make for native code. Each is answered once, through HttpService.HandleHttpMsg, with
-- 200 when the model manager holds the result.
local json = require("rapidjson")
local models = require("Game/Model/ModelManager").GetInstance()

local HttpService = CS.Vellaro.Match3.Services.HttpService
local HttpRetryType = CS.Vellaro.Tools.HttpRetryType
local Defines = CS.Vellaro.Match3.Defines

local HallMessage = {}

local function ask(key, path, body, keep)
    local function answer(code, message)
        HttpService.Instance:HandleHttpMsg(key, code, message)
    end
    HttpService.Instance.HttpUtil:Post(Defines.HttpVal.Uri .. path, json.encode(body), nil, function(data)
        local kept, message = pcall(function()
            keep(json.decode(data))
        end)
        answer(kept and 200 or -10, kept and "" or message)
    end, answer, HttpRetryType.TipRetry)
end

function HallMessage.SendRequestGetUserInfoMatch(regionCode, uType, languageId, platform, deviceId, isLogin)
    ask("OnResponseGetUserInfoMatch", "/UserService/getUserInfoMatch", {
        regionCode = regionCode,
        uType = uType,
        languageId = languageId,
        platform = platform,
        deviceId = deviceId,
        isLogin = isLogin,
    }, function(user)
        models:SetUserInfoData(user)
    end)
end

function HallMessage.SendRequestBattleSettleInfo(myScore, oppositeScore, concede, normal, roomNo, erase3, erase4, erase5, skillTimes)
    ask("OnResponseBattleSettleInfo", "/BattleService/getBattleSettleInfo", {
        myScore = myScore,
        oppositeScore = oppositeScore,
        concedeStatus = concede,
        normalStatus = normal,
        roomNo = roomNo,
        erase3 = erase3,
        erase4 = erase4,
        erase5 = erase5,
        skillTimes = skillTimes,
    }, function(settlement)
        models:SetBattleLocalEndInfoData(settlement)
    end)
end

return HallMessage
