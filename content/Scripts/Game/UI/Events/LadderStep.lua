-- A prize on the ladder. Its line stays dark until it is reached.
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance

local LadderStep = require("Game/UI/Base/View").extend()

function LadderStep:Init(look, prize, isTaken)
    self:Text("point", prize.integral)
    self:Reward("prize", prize.id, prize.count)
    self:Text("what", self.Say(Configs:GetIdConfig(prize.id).localizeKey))
    for where, picture in pairs { line = "ProgressAcross", ["line/ok"] = "ProgressAcross_Ok", point = "ProgressPoint", ["point/ok"] = "ProgressPoint_OK" } do
        self:Picture(where, look[picture])
    end
    self:Light(isTaken)
    self:Show("taken", isTaken)
    self:Show("collect", false)
end

function LadderStep:Light(isReached)
    self:Show("line/ok", isReached)
    self:Show("point/ok", isReached)
end

-- It can be collected.
function LadderStep:SetGetButton()
    self:Light(true)
    self:Show("collect", true)
end

function LadderStep:SetFinish()
    self:Light(true)
    self:Show("collect", false)
    self:Show("taken", true)
end

return LadderStep
