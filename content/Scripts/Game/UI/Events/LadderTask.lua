-- A task that earns points on the ladder.
local Types = CS.Vellaro.Match3.Datas.TasksType

local PICTURES = {
    [Types.TriumphOpponent.Value] = "UI/cup.png",
    [Types.WinStar3.Value] = "UI/star.png",
    [Types.OnFireWin.Value] = "UI/fire.png",
    [Types.EveryUseSkill.Value] = "UI/energy.png",
}

local LadderTask = require("Game/UI/Base/View").extend()

function LadderTask:Init(look, task)
    self:Picture("icon", PICTURES[task.type.Value])
    self:Picture("points", look.Integral)
    self:Text("score", "+" .. task.score)
    self:Text("words", self.Say(("specialevent.task.%d.%d"):format(task.type.Value, task.param)))
end

return LadderTask
