-- Shows the next prize in a bubble, for as long as it takes to read.
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local SECONDS = 3

local PrizeBubble = require("Game/UI/Base/View").extend()

function PrizeBubble:Init(prizes, delay, isStill)
    local view = self.view
    self:Show(nil, true)
    for i = view._layoutContent.ChildCount - 1, 0, -1 do
        CS.Orrin.EngineObject.Destroy(view._layoutContent:GetChild(i).Object)
    end
    view._rewardItems, view._skipAnimation = prizes, isStill
    view._prizeCountText.Text = self.Say("home.road.next", prizes[0].cro)
    CS.Orrin.Routines.Start(view:IEInitRewards(prizes, delay), self.gameObject)
    if self.later then
        self.later:Kill()
    end
    self.later = Tools:DOLateExec(SECONDS, self.gameObject, function() self:Show(nil, false) end)
end

function PrizeBubble:GetRectTransform()
    return self.gameObject.Rect
end

return PrizeBubble
