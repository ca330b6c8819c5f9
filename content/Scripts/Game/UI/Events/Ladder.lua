-- A climb from prize to prize. Tasks in battles earn the points; friends see who is further up.
local Events = require("Game/Lobby/Events")
local EventPath = require("Game/UI/Events/EventPath")
local Match3, Json = CS.Vellaro.Match3, CS.Vellaro.Tools.Json
local Configs = Match3.Managers.ConfigResourceLoader.Instance

local Ladder = EventPath.extend { id = Events.LADDER, steps = "window/climb/steps" }

function Ladder:Fill()
    Events.Seen(self.id)
    self:Show("window/time", false)
    self:Tabs({ "window/tabs/climb", "window/tabs/friends" }, function(chosen)
        self:Show("window/climb", chosen == 1)
        self:Show("window/friends", chosen == 2)
    end)
    self:Ask()
end

function Ladder:Refresh()
    local info = self.event.activityInfo
    for _, look in ipairs(Configs.PapaLadderConfigs) do
        self.look = look.Id == info.climbId and look or self.look or look
    end
    local images = self.ladder:GetComponent(Match3.Views.UIPapaLadderImage)
    for image, picture in pairs { _bgImg = "bg", _progressBGImg = "ProgressBG", _progressFullImg = "ProgressFull", _progressIntegralImg = "Integral" } do
        self:Picture(images[image], self.look[picture])
    end
    EventPath.Refresh(self)
end

function Ladder:ShowStep(cell, step)
    local point = cell.gameObject:GetComponent(Match3.Views.UIPPProgressPoint)
    point:Init(self.look, step.reward, step.free.state == "taken")
    if step.free.state == "open" then
        point:SetGetButton()
    end
    cell:Press("collect", function() self:Collect(step) end)
end

function Ladder:ShowMore(info, isRunning)
    local tasks = {}
    for _, task in ipairs(info.tasks) do
        tasks[#tasks + 1] = task
    end
    self:Show("window/climb/tasks", isRunning)
    self:List("window/climb/tasks", tasks, function(cell, task)
        cell.gameObject:GetComponent(Match3.Views.UIPapaTasksItem):Init(self.look, task)
    end)
    local friends = self.ladder.uIPPRankView
    friends:Init(self.look)
    friends:RefreshRankList(Json.Read(Match3.Datas.RecevicePapaRankData, info.data))
end

return Ladder
