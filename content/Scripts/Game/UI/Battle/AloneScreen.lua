-- The screen of a battle without a rival: there is no clock, and the day's rule takes its place.
local Battle = require("Game/Battle/Battle")
local TWO_LINES = 78

local Alone = require("Game/UI/Battle/OwnScreen").extend()

function Alone:Init()
    self:Usual("Init")
    local words, count = require("Game/Battle/Rules").Words()
    self.rule.Text = words
    local band = self.rule.Transform.Parent
    band.Object:SetActive(count > 0)
    if count > 1 then
        band.SizeDelta = CS.System.Numerics.Vector2(band.SizeDelta.X, TWO_LINES)
    end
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
