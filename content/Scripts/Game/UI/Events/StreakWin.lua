-- One of the wins in a streak: green once its prize has been taken, gold while it can be collected.
local Match3 = CS.Vellaro.Match3
local Configs = Match3.Managers.ConfigResourceLoader.Instance

local StreakWin = require("Game/UI/Base/View").extend()

function StreakWin:Init(info, index)
    local view, prize = self.view, info.rewardList[index]
    view.PrizeIndex, view._selfCom = index, prize
    view._uINumberText.Text = self.Say("event.13.win", prize.level)
    self:Picture("icon", Configs:GetIdConfig(prize.id):IconOf(prize.count))
    self:Text("count", prize.count > 1 and "x" .. prize.count or "")
    self:Press(nil, function() Match3.Views.UITipsView.Instance:showClickInfo_rect(self.transform, prize.id, prize.count) end)
    self:UpdateItemState(info)
end

function StreakWin:UpdateItemState(info)
    local level = self.view._selfCom.level
    local isTaken = level <= info.receiveStatus
    self:Picture(nil, isTaken and "UI/button-green.png" or "UI/button-blue.png")
    self:Show(self.view._getedImg, isTaken)
    self:Show("count", not isTaken)
    self:Show(self.view._nowGetImg, not isTaken and level <= info.winCount)
end

return StreakWin
