-- Battles under one rule, in which only the stars count.
local Events = require("Game/Lobby/Events")
local BattleType = CS.Vellaro.Match3.Datas.BattleType

local Board = require("Game/UI/Events/Board")
local StarDays = Board.extend { id = Events.STAR_DAYS }

function StarDays:ShowMain(isRunning, info)
    self:Show("window/rules", true)
    self:At("window/rules"):GetComponent(CS.Vellaro.Match3.Views.UITimeRankModeTipView):Init(info.modelList)
    Board.ShowMain(self, isRunning, info)
end

function StarDays:Main()
    return self.Say("board.play"), function() self:Play(BattleType.TimeLimitedRankMode) end
end

return StarDays
