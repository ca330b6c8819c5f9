-- The red dots: each marks something new, or something that can be collected or done for free now. A dot has a name and a
-- question, a function that returns whether it is lit; a group is lit when any of its dots is.
local Guard, SignalBus = CS.Orrin.Guard, CS.Vellaro.Match3.SignalBus
local Preferences = CS.Orrin.Preferences

local SEEN = "_seen"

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
    self.questions, self.reported, self.news = {}, {}, {}
end

local function tell(slot, isLit)
    local raise = slot and SignalBus[slot]
    -- A button that can't be shown must not stop whatever has lit it.
    if raise then
        Guard.Run(function() raise(isLit) end)
    end
end

-- `question` returns true while there is something behind the dot; `group` is a group to add the dot to.
function RedBadgeManager:Add(name, question, group)
    if group and not self.questions[name] then
        table.insert(groups[group], name)
    end
    self.questions[name] = question
end

-- Lit until the player has seen it: `state` returns a string for what there is now, "" for nothing.
function RedBadgeManager:AddNews(name, state, group)
    self.news[name] = state
    self:Add(name, function()
        local now = state()
        return now ~= "" and now ~= Preferences.GetString(name .. SEEN)
    end, group)
end

function RedBadgeManager:See(name)
    Preferences.SetString(name .. SEEN, self.news[name]())
    self:Refresh()
end

-- Works for a dot or a group.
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
