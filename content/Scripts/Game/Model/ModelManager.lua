-- What the scripts know about the player. Native code reads and writes these same tables through typed views, so the
-- numbers and flags it asks for must always exist: the defaults below fill in what a server leaves out.
local json = require("rapidjson")

local ModelManager = require("ZEPHLua/Utility/Class").extend { isTutorial = false }

-- A value of the wrong type would otherwise surface much later, far from its cause. Numbers may stand in for strings.
local function filled(record, blank)
    for key, value in pairs(blank) do
        local kind = type(record[key])
        if record[key] == nil then
            record[key] = value
        elseif kind ~= type(value) and not (kind == "number" and type(value) == "string") then
            error(("%s is a %s"):format(key, kind))
        end
    end
    return record
end

local USER = {
    gid = 15, isNew = false, payLevel = 0, payTime = 0, payGameCount = 0, uType = 0, systemTime = 0,
    userFire = 0, fireCount = 0, fireTime = 0, receiveCup = 0, defeatedCount = 0, currentWinCount = 0,
    totalGameCount = 0, likeNum = 0, teamLevel = 0, uid = "", nickName = "", city = "", language = "", icon = "",
}

local TEAM = {
    create_time = "0", coin = 0, tid = 0, t_level = 0, match_level = 0, help_others = 0,
    g_level = 0, g_help = 0, g_star = 0, g_score = 0, g_cup = 0, max_cup = 0,
}

local SETTLEMENT = {
    star = 0, myScore = 0, oppositeScore = 0, maxCup = 0, modeType = 0, userFire = 0, cardId = 0, isHighScore = false,
    cup = 0, win = false, settleType = 0, winType = 0, rewardCup = 0, doubleCup = 0, coin = 0, coins = 0,
    beginTime = 0, endTime = 0, currentRecoverCup = 0, fireCount = 0, fireTime = 0, protectStatus = false,
    reawrdRate = 1, result = 0, rewardCoins = 0, round = 0, side = 0, totalCoin = 0, totalCup = 0, adCoins = 0,
    pigStarStatus = false, privilegeBonusCoins = 0,
}

function ModelManager:SetUserInfoData(user)
    user.team = filled(user.team or {}, TEAM)
    user.avatar = user.avatar or {}
    self.user = filled(user, USER)
end

function ModelManager:GetUserInfoData()
    return self.user
end

-- The result of a battle, which also updates the player's own record.
function ModelManager:SetBattleLocalEndInfoData(settlement)
    self.settlement = filled(settlement, SETTLEMENT)
    local user = self.user
    if not user then
        return
    end
    user.totalGameCount = user.totalGameCount + 1
    user.currentWinCount = settlement.win and user.currentWinCount + 1 or 0
    user.defeatedCount = settlement.win and 0 or user.defeatedCount + 1
    user.userFire, user.fireCount, user.fireTime = settlement.userFire, settlement.fireCount, settlement.fireTime
    require("Game/Common/LuaGiftManager").GetInstance().BattleEnd(settlement)
    user.team.max_cup = math.max(user.team.max_cup, settlement.maxCup)
    user.team.g_cup, user.team.coin = settlement.totalCup, settlement.totalCoin
end

function ModelManager:GetBattleLocalEndInfoData()
    return self.settlement
end

-- The start record of a battle against another device.
function ModelManager:SetMatchInfo(match)
    self.match = match
end

function ModelManager:GetMatchInfo()
    return self.match
end

-- Nil until the server has reported the season.
function ModelManager:GetNewSeasonPassData()
    local season = require("Game/Lobby/Season")
    return season.now and season
end

function ModelManager:SetTutorialGame(isTutorial)
    self.isTutorial = isTutorial
end

function ModelManager:IsTutorialGame()
    return self.isTutorial
end

-- The account from a channel with its own log-in, as JSON: { uid = , token = , sdkChannel = , subSdkChannel = }.
function ModelManager:CreateKorvathAccountData(account)
    self.channelAccount = json.decode(account)
    if self.OnChannelAccount then
        self.OnChannelAccount()
    end
end

local instance = ModelManager.new()

return {
    GetInstance = function()
        return instance
    end,
}
