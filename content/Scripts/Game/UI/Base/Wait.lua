-- A part of a view whose content the server hasn't sent yet. After a moment a spinner replaces everything but the frame, and
-- if no answer comes the player can ask again.
local View = require("Game/UI/Base/View")
local Orrin = CS.Orrin
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance
local Http = CS.Vellaro.Match3.Services.HttpService.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local SECONDS_TO_SIGN, SECONDS_TO_WORDS = 0.3, 8

local Wait = require("ZEPHLua/Utility/Class").extend()

-- `look`: the spinner's template, and the names of the parts that make up the frame. `ask` asks again.
function Wait:Create(place, look, ask)
    self.place, self.look, self.ask, self.hidden = place, look, ask, {}
    self:Later(SECONDS_TO_SIGN, self.Show)
end

function Wait:Later(seconds, act)
    if self.later then
        self.later:Kill()
    end
    self.later = Tools:DOLateExec(seconds, function()
        if self.place:IsValid() then
            act(self)
        end
    end)
end

function Wait:Show()
    for _, part in ipairs(self.place.Transform.Children) do
        if part.Object.ActiveSelf and not self.look.frame[part.Object.Name] then
            self.hidden[#self.hidden + 1] = part.Object
            part.Object:SetActive(false)
        end
    end
    self.sign = View.new(Orrin.Templates.Instantiate(Configs:GetHomeUIPrefab(self.look.template), self.place.Transform))
    self.sign:Press("late/again", function() self:AskAgain() end)
    self:Turn(true)
end

function Wait:Turn(isTurning)
    self.sign:Show("turning", isTurning)
    self.sign:Show("late", not isTurning)
    if isTurning then
        self:Later(SECONDS_TO_WORDS, function() self:Turn(false) end)
    end
end

-- The request failed.
function Wait:Fail()
    self.hasFailed = true
    self.later:Kill()
    if not self.sign then
        self:Show()
    end
    self:Turn(false)
end

-- Sends pending requests again.
function Wait:AskAgain()
    self:Turn(true)
    if self.hasFailed or not Http.HttpUtil:SendAgain() then
        self.hasFailed = false
        self.ask()
    end
end

function Wait:End()
    self.later:Kill()
    if self.sign then
        Orrin.EngineObject.DestroyNow(self.sign.gameObject)
        self.sign = nil
    end
    for _, part in ipairs(self.hidden) do
        if part:IsValid() then
            part:SetActive(true)
        end
    end
    self.hidden = {}
end

return Wait
