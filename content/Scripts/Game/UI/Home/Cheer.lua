-- A few words that pop up when the player comes home with another win in a row.
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local SECONDS = 2.6

local Cheer = require("Game/UI/Base/View").extend()

function Cheer:Pop(words)
    self:Text("words", words)
    self:Show(nil, true)
    self.person:Play("Pop")
    Tools:DOLateExec(SECONDS, self.gameObject, function() self:OnFinishfireAnim() end)
end

function Cheer:ShowWinCount(wins)
    self:Pop(wins == 2 and self.Say("guide.next.onfire.doc") or self.Say("home.wins.count", wins, 3))
end

function Cheer:playonfireAnim()
    self.Sound("MC_fire_2")
    self:Pop(self.Say("guide.onfire.doc"))
end
Cheer.StayOnfire = Cheer.playonfireAnim

function Cheer:OnFinishfireAnim()
    self:Show(nil, false)
    if self.view.OnAnimationComplete then
        self.view.OnAnimationComplete()
    end
end
Cheer.CloseWinCount = Cheer.OnFinishfireAnim
Cheer.CloseWinAnimation = Cheer.OnFinishfireAnim

function Cheer:SetOnAnimationComplete(done)
    self.view.OnAnimationComplete = done
end

return Cheer
