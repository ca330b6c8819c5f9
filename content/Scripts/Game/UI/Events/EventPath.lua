-- An event with steps: `id` is its `aid` in event_config, from the template or a subclass.
local Events = require("Game/Lobby/Events")
local EventSteps = require("Game/Lobby/EventSteps")
local Goods = require("Game/UI/Base/Goods")
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local EventPath = require("Game/UI/Base/Path").extend()

function EventPath:Fill()
    Events.Seen(self.id)
    self:Show("window/time", false)
    self:ShowButton(false)
    self:Ask()
end

function EventPath:Ask()
    Events.TellOf(self.id, self, function(event, isRunning)
        self.event = event
        self:Show("window/time", true)
        Events.ShowTime(self, "window/time", event)
        self:Refresh()
        self:ShowMore(event.activityInfo, isRunning)
    end)
end

-- What the event shows besides its steps.
function EventPath:ShowMore(_, isRunning)
    self:Text("window/about", self.Say(isRunning and ("event.%d.doc"):format(self.id) or "event.rest"))
end

function EventPath:Steps()
    local steps, have = EventSteps.Of(self.id, self.event.activityInfo)
    local next
    for _, step in ipairs(steps) do
        next = next or step.free.state == "closed" and step or nil
    end
    self:Show("window/next", next)
    self:ShowProgress(have, next and next.need or have)
    if next then
        self:Reward("window/next", next.free.id, next.free.count)
    end
    return steps
end

function EventPath:Collect(step)
    local function done(reply)
        Goods.Give(reply, Match3.Datas.CommodityType.None, self:At("window/next"))
        self:Ask()
    end
    self:Claim(step, done, function(code) self:RefusedAnew("window/next", code) end)
end

function EventPath:Claim(step, done, failed)
    local param = Match3.Datas.SGetVer2ReceiveRewardInfoParam()
    param.aid, param.index, param.id = self.id, step.index, tonumber(self.event.activityInfo.id) or 0
    Http:GetVer2ActivityReward(param, done, failed)
end

return EventPath
