-- The screen of a battle without a rival: there is no clock, and the day's rule takes its place.
local Battle = require("Game/Battle/Battle")
local Alone = require("Game/UI/Battle/OwnScreen").extend()

function Alone:Init()
    self:Usual("Init")
    local words = require("Game/Battle/Rules").Words()
    self.rule.Text = words
    self.rule.Transform.Parent.Object:SetActive(words ~= "")
end

-- There is only one round, so its number says nothing.
function Alone:ShowUserRoundTip(_, _, _, done)
    Battle.Raise("OnShowRoundTip")
    self.view.RoundTipView:OnlyShowTureTip(true, done)
end

function Alone:ShowUserCountdown() end

function Alone:SetCountdown() end

-- There is no rival's face to turn to.
function Alone:BrightenRolesBySide()
    self:Usual("BrightenRoles")
end

function Alone:ShowBattleResult()
    require("Game/Battle/SoloBest").Keep(Battle.Info.UserInfo.Score)
    self:Usual("ShowBattleResult")
end

return Alone
