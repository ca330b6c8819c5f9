-- The dots on buttons. A red one means that something behind it can be collected or done for free now, a golden one that there
-- is something new to look at. A dot has a name and questions, functions that return whether it is red or golden now; a group
-- shows what any of its dots does.
local Guard, SignalBus = CS.Orrin.Guard, CS.Vellaro.Match3.SignalBus
local Preferences = CS.Orrin.Preferences

local SEEN = "_seen"
local RED, GOLDEN = "UI/badge.png", "UI/badge-new.png"

local RedBadgeManager = require("ZEPHLua/Utility/Class").extend { HasFreeSpin = false }

local groups = {
    shop = { "shopSpin", "monthCard" },
    menu = { "sign", "community", "spin", "friends", "invite" },
}

-- Dots reported by the program: the name, and the signal that its views listen to. Only used for dots without a question.
local reported = {
    ShopHaveFreeSpin = { "shopSpin" },
    ShopHaveMonthCard = { "monthCard" },
    SettingSignRedPointState = { "sign", "OnSetSignRedPointState" },
    SettingCommunityRedPointState = { "community", "OnSetCommunityRedPointState" },
    SettingSpinRedPointState = { "spin", "OnSetSpinRedPointState" },
    SettingFriendsRedPointState = { "friends" },
    SettingInviteFriendsRedPointState = { "invite" },
    TournamentRedPointState = { "cup", "OnTournamentPointState" },
}

function RedBadgeManager:Create()
    self.questions, self.reported, self.news, self.states = {}, {}, {}, {}
end

local function tell(slot, isLit)
    local raise = slot and SignalBus[slot]
    -- A button that can't be shown must not stop whatever has lit it.
    if raise then
        Guard.Run(function() raise(isLit) end)
    end
end

function RedBadgeManager:Join(name, group)
    if group and not self.questions[name] and not self.news[name] then
        table.insert(groups[group], name)
    end
end

-- `question` returns true while something can be collected; `group` is a group to add the dot to.
function RedBadgeManager:Add(name, question, group)
    self:Join(name, group)
    self.questions[name] = question
end

-- `isNew` returns true while there is something that the player hasn't looked at.
function RedBadgeManager:AddNew(name, isNew, group)
    self:Join(name, group)
    self.news[name] = isNew
end

-- New until `See`: `state` returns a string for what there is now, "" for nothing.
function RedBadgeManager:AddNews(name, state, group)
    self.states[name] = state
    self:AddNew(name, function()
        local now = state()
        return now ~= "" and now ~= Preferences.GetString(name .. SEEN)
    end, group)
end

function RedBadgeManager:See(name)
    Preferences.SetString(name .. SEEN, self.states[name]())
    self:Refresh()
end

function RedBadgeManager:IsNew(name)
    for _, dot in ipairs(groups[name] or { name }) do
        if self.news[dot] and self.news[dot]() then
            return true
        end
    end
    return false
end

-- Shows the dot as it is now; `where` is the part "red-dot" of the view.
function RedBadgeManager:Show(view, where, name)
    local isLit = name ~= nil and self:IsLit(name)
    local isShown = isLit or name ~= nil and self:IsNew(name)
    view:Show(where, isShown)
    if isShown then
        view:Picture(where, isLit and RED or GOLDEN)
    end
end

-- Whether something waits to be collected. Works for a dot or a group.
function RedBadgeManager:IsLit(name)
    for _, dot in ipairs(groups[name] or { name }) do
        local question = self.questions[dot]
        if question and question() or not question and self.reported[dot] then
            return true
        end
    end
    return false
end

-- Something was collected, seen or added: updates all dots.
function RedBadgeManager:Refresh()
    self:ShopRedPointState()
    self:SettingRedPointState()
end

for operation, dot in pairs(reported) do
    local name, slot = table.unpack(dot)
    RedBadgeManager[operation] = function(self, isLit)
        self.reported[name] = isLit
        tell(slot, self:IsLit(name))
        self:Refresh()
    end
end

function RedBadgeManager:ShopRedPointState()
    tell("OnSetShopRedPointState", self:IsLit("shop"))
end

function RedBadgeManager:SettingRedPointState()
    tell("OnSetSettingRedPointState", self:IsLit("menu"))
end

function RedBadgeManager:IsLoginSetSpinRedPointState()
    return self:IsLit("spin")
end

local instance = RedBadgeManager.new()

return {
    GetInstance = function()
        return instance
    end,
}
