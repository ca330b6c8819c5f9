-- The script side of offers: requests them from the server, knows each one's window, and lets each open by itself once.
local Limits = require("Game/UI/Base/Limits")
local OwnOffers = require("Game/Lobby/OwnOffers")
local Match3 = CS.Vellaro.Match3
local Battle = require("Game/Battle/Battle")
local GiftManager = Match3.Managers.GiftManager
local Http = Match3.Services.HttpService.Instance
local Preferences = CS.Orrin.Preferences
local Tools = CS.Vellaro.Tools.TansyTools.Instance
local Types = Match3.Datas.GiftDefines.Type

local COINS, SHOWN = -1, "offer_shown_"
local WELCOME = 0

-- The windows of the daily offer take turns.
local days = { "LoginGift", "Zo_LoginGift", "Yq_LoginGift", "IceLogin" }
local windows = {
    [COINS] = "CoinGift", [Types.Stage] = "StageGift", [Types.Select] = "SelectGift", [Types.Tear] = "TearView", [Types.Ice] = "BigRView",
    [Types.Skin] = "SkinView", [Types.Season_Login] = "LoginGift_Season", [Types.Season_Stage] = "StageGift_Season", [Types.Act_Login] = "LoginGift_Activity",
    [Types.Act_State] = "StageGift_Activity", [Types.Daily_State] = "StageGift_Daily", [Types.Rank] = "RankGiftView", [Types.Grow] = "StageGift_Grow",
    [Types.Perks] = "PerksGiftView", [Types.Double] = "DoubleView", [Types.LocalSelect] = "LocalSelect",
}

-- Offer windows that are opened elsewhere.
local others = { "IceBreakGift", "LocalIce" }

local Gifts = require("ZEPHLua/Utility/Class").extend()

local function windowOf(gift)
    return gift.triggerType == Types.Daily and days[tonumber(os.date("%w", Tools:GetTimeStamp(true))) % #days + 1] or windows[gift.triggerType]
end

-- Loads the player's offers. `done` also runs if the server doesn't answer.
function Gifts:Load(done)
    local native = GiftManager.Instance
    if self.session ~= Http.Token then
        self.session = Http.Token
        native:Init()
        native.OpenGiftCup = require("Game/Config/unlock_config").offers
        self:AskForWelcome()
    end
    Http:RequestLoginGift(function(reply)
        local live = {}
        for _, gift in pairs(reply.list) do
            live[gift.triggerType] = true
        end
        -- Offers that the server no longer lists also end for their button and window.
        for _, old in pairs(native.giftInfoList) do
            if not live[old.triggerType] then
                old.endTime = 0
            end
        end
        for _, gift in pairs(reply.list) do
            -- It has already opened by itself.
            if Preferences.GetString(SHOWN .. gift.triggerType) == tostring(gift.endTime) then
                gift.trigger = 0
            end
        end
        native:SaveGiftResult(reply)
        -- The program may have ended before it learned of a purchase, or it was made on another device.
        for _, goods in pairs(reply.sold) do
            OwnOffers.NoteSold(goods)
        end
        done()
    end, done)
end

-- A gift for players who return after a long time. Most haven't been away, and the server says so.
function Gifts:AskForWelcome()
    local param = Match3.Datas.GetStageGiftPrizeParam()
    param.giftId = WELCOME
    Http:GetUserGiftBag(param, function(reply) self.welcome = reply.gift end, function() end)
end

-- Requests an offer of this type. `done` runs once it has arrived, or the server has found that it isn't due.
function Gifts:AskFor(type, done)
    local native = GiftManager.Instance
    for _, rule in pairs(native.giftTriggerContent) do
        if rule.type == type then
            local param = Match3.Datas.GetStageGiftPrizeParam()
            param.giftId = rule.id
            return Http:GetTriggerGift(param, function(reply)
                native:Add(reply.gift)
                done()
            end, done)
        end
    end
    done()
end

-- The battle has been counted, but not its trophies: a rule may ask whether they crossed a threshold.
function Gifts.BattleEnd(settlement)
    local result, before = Match3.Datas.WBattleOverResult(), Battle.Info.EndInfo
    result.win, result.rewardCup, result.doubleCup = settlement.win, settlement.rewardCup, settlement.reawrdRate
    Battle.Info.EndInfo = result
    -- An error in an offer must not keep the battle from being counted.
    local isDone, why = pcall(function() GiftManager.Instance:BattleEnd() end)
    Battle.Info.EndInfo = before
    if not isDone then
        CS.Orrin.Log.Error(tostring(why))
    end
end

-- When coins run short, the first bundle is offered for as long as it is available.
function Gifts:GetGiftData(type)
    local live = GiftManager.Instance.giftItemData
    if type == 1 then
        return self.stages
    elseif type == COINS and live:ContainsKey(Types.Ice) and live[Types.Ice].endTime > CS.Vellaro.Tools.TansyTools.Instance:GetTimeStamp(false) then
        return live[Types.Ice]
    end
    return live:ContainsKey(type) and live[type] or nil
end

-- Opens the offer by itself, once in its lifetime.
function Gifts:OpenWindow(gift)
    local queue = require("Game/UI/Base/UIMgr").GetInstance().queue
    require("Game/UI/Base/Windows").Push(windowOf(gift), false, gift)
    if queue:IsHasWindows() then
        gift.trigger = 0
        Preferences.SetString(SHOWN .. gift.triggerType, tostring(gift.endTime))
    end
end

-- Opens the offer at the player's request.
function Gifts:Open(gift, closed)
    require("Game/UI/Base/Windows").Open(windowOf(gift), gift, closed)
end

-- Only the lobby's own list opens windows by itself.
function Gifts:GameBackHomePageOpenWin()
    return false
end
Gifts.OpenHomePageOpenWin = Gifts.GameBackHomePageOpenWin

-- What the program leaves to scripts --------------------------------------------------------------------------------------

hotfix(GiftManager, "GetOpenGiftIsCdTime", function()
    return not Limits.Allows("games:10|offer")
end)

hotfix(GiftManager, "StartOpenGiftCdTime", function()
    local queue = require("Game/UI/Base/UIMgr").GetInstance().queue
    if queue:IsHasWindows() or queue.CurWindow and queue.CurWindow:IsValid() then
        Limits.NoteOffer()
    end
end)

hotfix(GiftManager, "CheckSeasonOpen", function()
    return require("Game/Lobby/Unlock").IsOpen("season")
end)

hotfix(GiftManager, "CheckActOpen", function(_, event)
    return require("Game/Lobby/Events").Get(event) ~= nil
end)

hotfix(GiftManager, "CheckLogin", function()
    return true
end)

local instance = Gifts.new()

-- Whether a window of this name shows an offer.
local function isWindow(name)
    for _, list in pairs { days, windows, others } do
        for _, window in pairs(list) do
            if window == name then
                return true
            end
        end
    end
    return false
end

return {
    GetInstance = function()
        return instance
    end,
    IsWindow = isWindow,
    BattleEnd = Gifts.BattleEnd,
}
