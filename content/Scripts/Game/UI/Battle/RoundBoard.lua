-- The column of round markers between the sides: the current one is lit in the colour of the side whose turn it is, past
-- ones in that of the side that scored more in them.
local Battle = require("Game/Battle/Battle")
local Templates, Vector3 = CS.Orrin.Templates, CS.System.Numerics.Vector3

-- The height of a marker, with the gap to the next one.
local ROOM = 60

local RoundBoard = require("ZEPHLua/Utility/Class").extend { round = 0, lead = 0 }

function RoundBoard:Create()
    self.views, self.gains = {}, {}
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
    -- Many short rounds fit into the space of the usual five.
    local size = math.min(1, self.marks.Rect.Height / (ROOM * count))
    self.marks.Transform.LocalScale = Vector3(size, size, 1)
    self:SetRound(0)
end

-- How much the player gained on the rival in the round that is ending.
function RoundBoard:CloseRound()
    local lead = Battle.Info.UserInfo.Score - Battle.Info.OpInfo.Score
    self.gains[self.round], self.lead = lead - self.lead, lead
end

function RoundBoard:SetRound(round)
    if round ~= self.round then
        self:CloseRound()
        self.round = round
    end
    for i, view in ipairs(self.views) do
        if i == round then
            if Battle.IsOwnTurn() then view:SetSelfCurrent() else view:SetOtherCurrent() end
        elseif i > round or (self.gains[i] or 0) == 0 then
            view:SetSelfUnreached()
        elseif self.gains[i] > 0 then
            view:SetSelfPassed()
        else
            view:SetOtherPassed()
        end
    end
end

return RoundBoard
