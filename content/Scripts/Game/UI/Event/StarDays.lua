-- Battles by one rule, and only their stars count.
local Events = require("Game/Lobby/Events")
local BattleType = CS.Vellaro.Match3.Datas.BattleType

local StarDays = require("Game/UI/Event/Board").extend { id = Events.STAR_DAYS }

function StarDays:Main(info)
    self:Show("window/rules", true)
    self:At("window/rules"):GetComponent(CS.Vellaro.Match3.Views.UITimeRankModeTipView):Init(info.modelList)
    return self.Say("board.play"), function() self:Play(BattleType.TimeLimitedRankMode) end
end

return StarDays
