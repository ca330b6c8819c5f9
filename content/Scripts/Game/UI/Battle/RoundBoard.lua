-- The column of round markers between the sides, the present one lit in the colour of whose turn it is.
local Battle = require("Game/Battle/Battle")
local Templates = CS.Orrin.Templates

local RoundBoard = {}
RoundBoard.__index = RoundBoard

function RoundBoard.new()
    return setmetatable({ views = {} }, RoundBoard)
end

function RoundBoard:Init()
    self:SetRoundCount(Battle.Info.InitInfo.rounds)
end

function RoundBoard:SetRoundCount(count)
    for i = #self.views + 1, count do
        local copy = Templates.Instantiate(self.mark.Object, self.marks.Transform)
        copy:SetActive(true)
        local view = copy:GetComponent(CS.Vellaro.Match3.Views.UIRoundEachView)
        view:SetRoundText(i)
        self.views[i] = view
    end
    for i, view in ipairs(self.views) do
        view.Object:SetActive(i <= count)
    end
    self:SetRound(0)
end

function RoundBoard:SetRound(round)
    for i, view in ipairs(self.views) do
        if i == round then
            if Battle.IsOwnTurn() then view:SetSelfCurrent() else view:SetOtherCurrent() end
        elseif i < round then
            view:SetSelfPassed()
        else
            view:SetSelfUnreached()
        end
    end
end

return RoundBoard
