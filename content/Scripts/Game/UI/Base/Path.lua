-- Steps with a prize each. Subclasses provide `Steps()`, which returns a list of steps, and `Collect(step, isPass)`.
-- A step has `free`, and `pass` if there is one: { id = , count = , state = }. The state is "open" if it can be collected,
-- "taken" or "closed".
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance

local Path = require("Game/UI/Base/Window").extend { steps = "window/steps" }

local LEAST, RIM = 56, 12
-- The space below the steps: for the window's edge, or for the large button.
local EDGE, BUTTON = 60, 230

function Path:Fill(param)
    self.param = param
    self:Show("window/time", false)
    self:ShowButton(false)
    self:Refresh()
end

-- Shows the time left until the path ends.
function Path:ShowTime(moment, done)
    self:Show("window/time", true)
    self:Countdown("window/time", moment, done)
end

function Path:ShowButton(isShown)
    self:Show("window/main", isShown)
    local steps = self:At("window/steps").Rect
    steps.OffsetMin = CS.System.Numerics.Vector2(steps.OffsetMin.X, isShown and BUTTON or EDGE)
end

-- The large button below the steps.
function Path:ShowMain(words, action)
    self:ShowButton(true)
    self:Text("window/main", words)
    self:Press("window/main", action)
end

function Path:Refresh()
    local steps = self:Steps()
    self:ScrollTo(steps)
    self:List(self.steps, steps, function(cell, step, place) self:ShowStep(cell, step, place) end)
end

function Path:ShowStep(cell, step, place)
    cell:Text("number", step.number or place)
    cell:Text("what", self.Say(Configs:GetIdConfig(step.free.id).localizeKey))
    self:ShowPrize(cell, step, false)
    cell:Show("passSide", step.pass)
    if step.pass then
        self:ShowPrize(cell, step, true)
    end
end

-- On opening, scrolls to the first step not taken yet.
function Path:ScrollTo(steps)
    if self.hasScrolled or #steps == 0 then
        return
    end
    self.hasScrolled = true
    local place = 1
    while place < #steps and steps[place].free.state == "taken" and not (steps[place].pass and steps[place].pass.state == "open") do
        place = place + 1
    end
    self:At(self.steps):GetComponentInChildren(CS.Orrin.CellList, true):Reserve(#steps)
    self:ScrollToStep(place, #steps)
end

function Path:ScrollToStep(place, count)
    local list = self:At(self.steps)
    local cells = list:GetComponentInChildren(CS.Orrin.CellList, true).Rect
    local height = cells.Height / (count or #self:Steps())
    cells.AnchoredPosition = CS.System.Numerics.Vector2(cells.AnchoredPosition.X, math.max(0, math.min((place - 2) * height, cells.Height - list.Rect.Height)))
end

function Path:ShowPrize(cell, step, isPass)
    local prize, side = isPass and step.pass or step.free, isPass and "passSide/" or ""
    local collect = side .. (isPass and "passCollect" or "collect")
    cell:Show(side .. (isPass and "pass" or "free"), prize)
    cell:Show(collect, prize and prize.state == "open")
    cell:Show(side .. (isPass and "passState" or "freeState"), prize and prize.state == "taken")
    if prize then
        cell:Reward(side .. (isPass and "pass" or "free"), prize.id, prize.count)
        cell:Text(collect, self.Say("persion.btn.claim"))
        cell:Press(collect, function() self:Collect(step, isPass) end)
    end
end

-- Progress towards the next prize.
function Path:ShowProgress(have, need)
    local meter = self:At("window/meter")
    local bar, room = meter:Find("bar").Rect, meter.Rect.Width - RIM
    bar.Width = math.max(LEAST, room * math.min(1, have / math.max(1, need)))
    self:Text(meter:Find("text"), ("%d / %d"):format(have, need))
end

return Path
