-- The scripts' half of the popup queue: opens their windows, and decides what the game may show by itself.
local Windows = require("Game/UI/Base/Windows")
local Due = require("Game/UI/Base/Due")
local Limits = require("Game/UI/Base/Limits")
local Match3 = CS.Vellaro.Match3
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local LAST_ORDER = 999
-- Once the page has settled and the battle's earnings have been counted.
local SECONDS_TO_SETTLE = 1.4
local SECONDS_TO_ARRIVE = 1.7
local SECONDS_TO_CLOSE = 0.4

local UIMgr = require("ZEPHLua/Utility/Class").extend { isCollecting = false }

-- The lobby has opened. `isQuiet`: nothing opens by itself this time. `window`: the one to open instead of any popup.
function UIMgr:Visit(page, isQuiet, window)
    if self.queue then
        self.queue:Release()
    end
    self.queue = Match3.Presenters.PopupWindowManager(page.Transform)
    page.WindowManager = self.queue
    Match3.SignalBus.OnOpenBox = function(reply, kind) Windows.Open("OpenBox", { reply = reply, kind = kind }) end
    self.arrivals, self.greeted = {}, {}
    Match3.SignalBus.OnSkinUnlock = function(id)
        -- Waits until the goods that bring it have landed.
        local isFlying = private(page.uiRewardDistribution)._flyCoinList.Count > 0
        Tools:DOLateExec(isFlying and SECONDS_TO_ARRIVE or 0, page.Object, function()
            -- The look may have come with its character.
            self:GreetCharacters()
            self:Greet(id)
        end)
    end
    if not isQuiet then
        Tools:DOLateExec(SECONDS_TO_SETTLE, page.Object, function()
            if not window then
                self:ShowOne()
            elseif self:IsFree() then
                Windows.Push(window, true)
            end
        end)
    end
end

-- New characters and looks make an entrance, one after another in the same window. They come at once, above the window that
-- brought them; if one is closing, it makes room first. `id`: the item that brought one. A look beside a box is announced with
-- the box's goods and again after it.
function UIMgr:Greet(id)
    if self.greeted[id] then
        return
    end
    self.greeted[id] = true
    self.arrivals[#self.arrivals + 1] = id
    if #self.arrivals > 1 then
        return
    elseif CS.Orrin.PointerEvents.IsResting then
        Tools:DOLateExec(SECONDS_TO_CLOSE, self.queue.WindowParent.Object, function() Windows.Open("NewSkin", self.arrivals) end)
    else
        Windows.Open("NewSkin", self.arrivals)
    end
end

function UIMgr:GreetCharacters()
    local new = Match3.Services.HttpService.Instance.UnlockNewCards
    while new.Count > 0 do
        local id = new[0].id
        new:RemoveAt(0)
        self:Greet(id)
    end
end

-- At most one window opens by itself per visit: the first in the table that is due and allowed.
function UIMgr:ShowOne()
    if not Limits.Allows("games:3") or not self:IsFree() then
        return
    end
    self.isCollecting = true
    for _, row in ipairs(require("Game/Config/popup_config")) do
        local param = not self.queue:IsHasWindows() and Due[row.name] and Due[row.name]()
        if param then
            Windows.Push(row.name, false, param)
        end
    end
    self.isCollecting = false
    self.queue:OpenWindow(false)
end

-- Something has ended while the player was here. Its prizes come now instead of at the next visit.
function UIMgr:ShowOwed()
    if Due.CommonReward() then
        self:ShowOne()
    end
end

-- Nothing covers the page.
function UIMgr:IsFree()
    return not Match3.Managers.MobileTaskManager.Instance.IsAnyShown and not require("Game/Lobby/Search").IsOpen()
end

-- Called by native code ------------------------------------------------------------------------------------------------

local function serialOf(name)
    for _, row in ipairs(require("Game/Config/popup_config")) do
        if row.name == name then
            return row.serial
        end
    end
end

-- A window's place in the order is the serial of its rule. Most offers share one rule.
function UIMgr:GetPopupOrder(name)
    return serialOf(name) or require("Game/Common/LuaGiftManager").IsWindow(name) and serialOf("Offer") or LAST_ORDER
end

-- Returns true to refuse. Popups with a rule open by themselves only when it is their turn.
function UIMgr:CheckUserLimit(row)
    return row ~= nil and not (self.isCollecting and Limits.Allows(row.user_limit))
end

function UIMgr:OpenPopupWindow_CSharp(_, _, record)
    return Windows.Show(record)
end

-- The window makes way for another and comes back later; its opener isn't notified.
function UIMgr:RemovePanel() end

local instance = UIMgr.new()

return {
    GetInstance = function()
        return instance
    end,
}
