-- Two boxers act out the battle: a side that scored in its turn strikes at the end of it, and harder after a skill. The
-- figures step forward only for their skills.
local Battle = require("Game/Battle/Battle")
local Tween = CS.Orrin.Tween

local SWAY, HIT, SWING, WIN, NOBODY = 0, 1, 3, 5, -1
local UNSEEN, SEEN = CS.Orrin.Color(1, 1, 1, 0), CS.Orrin.Color.White
local SECONDS_TO_LAND, SECONDS = 0.5, 0.4

local Ring = require("Game/UI/Battle/OwnScreen").extend()

function Ring:Init()
    self:Usual("Init")
    self.before, self.share = { 0, 0 }, 0.5
end

function Ring:SetRoleSortingFront(role)
    self:Usual("SetRoleSortingFront", role)
    role:SetColor(SEEN)
end

function Ring:ResetRoleSorting(role)
    self:Usual("ResetRoleSorting", role)
    role:SetColor(UNSEEN)
end

function Ring:BrightenRoles() end

function Ring:BrightenRolesBySide()
    local acting, waiting = self.view.UserView, self.view.OtherView
    if not Battle.IsOwnTurn() then
        acting, waiting = waiting, acting
    end
    acting:SetEnergyBright()
    waiting:SetEnergyDark()
end

-- Both sides come in, and the battle begins.
function Ring:ShowRoles()
    self:Usual("ShowRoles")
    Battle.Listen("OnTime2Zero", function() self:EndTurn() end)
    for _, panel in ipairs { self.view.UserView, self.view.OtherView } do
        panel.Role:SetColor(UNSEEN)
    end
end

-- The blue boxer is the player's, and comes first in each pair of clips.
function Ring:EndTurn()
    local stage, gen = self.stage, Battle.Info.GenInfo
    local own, other = Battle.Info.UserInfo.Score, Battle.Info.OpInfo.Score
    local blow = SWAY
    for side, score in ipairs { own, other } do
        if score > self.before[side] and (side == 1) == Battle.IsOwnTurn() then
            blow = (stage.isUseSkill and SWING or HIT) + side - 1
        end
    end
    self.before, stage.isUseSkill = { own, other }, false
    local isOver = gen.Side == 2 and gen.Round >= Battle.Info.InitInfo.rounds
    local winner = (not isOver or own == other) and NOBODY or own > other and WIN or WIN + 1
    self.isOver = isOver
    if isOver or blow ~= SWAY then
        stage:OnExecutePlayClip(blow, nil, isOver, winner)
    end
    self:ShowShare(own + other > 0 and own / (own + other) or 0.5)
end

-- Somebody may have given up before the last blow.
function Ring:ShowMatchOverAni()
    self:Usual("ShowMatchOverAni")
    if not self.isOver and not Battle.IsDraw() then
        local winner = Battle.Info.UserInfo.IsWin and WIN or WIN + 1
        self.stage:OnExecutePlayClip(winner, nil, true, winner)
    end
end

-- The player's share of all points; the bars change when the blow lands.
function Ring:ShowShare(share)
    local stage = self.stage
    local left, right = stage.leftHp.Rect, stage.rightHp.Rect
    local room, from = left.Parent.Width, self.share
    self.share = share
    Tween.Value(from, share, SECONDS, function(now)
        left.Width, right.Width = room * now, room * (1 - now)
    end):SetDelay(SECONDS_TO_LAND):BindTo(stage)
end

return Ring
