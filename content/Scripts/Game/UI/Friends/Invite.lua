-- The player's invite code, the rewards for invited friends, and a field for a friend's code while the player is new.
local Goods = require("Game/UI/Base/Goods")
local Invites = require("Game/Lobby/Invites")
local Share = require("Game/Lobby/Share")
local Steps = require("Game/UI/Base/Steps")
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance
local App, Preferences = CS.Orrin.App, CS.Orrin.Preferences
local Tools = CS.Vellaro.Tools.TansyTools.Instance
local constants = require("Game/Config/CustomData/constant_config")

-- How far the player has got with a friend's code on this device.
local STATE, NONE, CAME, DONE = "invited_by_friend", 0, 1, 2
local DAYS_TO_SAY, SECOND_PRESENT_CUPS, TAKEN = constants.inviteFriendsDays, tonumber(constants.inviteFriendsCupLevel), 4135
local MS_A_DAY = 24 * 60 * 60 * 1000
local HEIGHT_OF_CODE = 190
local KIND = Match3.Datas.CommodityType.InviteFriends

local Invite = require("Game/UI/Base/Window").extend()

function Invite:Fill()
    self.height = self:At("window").Rect.Height
    self:Press("window/collect", self.Collect)
    self:ShowSteps { claimLevel = 0, rewards = 0 }
    self:ShowFriendsCode()
    self:Ask()
end

function Invite:Ask()
    self:Await("window", Invites.Ask, function(info)
        self:Text("window/code", info.inviteCode)
        self:Press("window/copy", function()
            App.Clipboard = info.inviteCode
            Tools:OpenTextTip(self.Say("win.setting.copy.tip"), nil)
        end)
        self:Press("window/share", function()
            local words = self.Say("invite.words", self.Say("picture.logo"), info.inviteCode)
            CS.Vellaro.Tools.Moments.Tell("invite")
            Match3.Managers.ShareLinkManager.Instance:ShareLink(Share.Address(), self.Say("picture.logo"), words, nil)
        end)
        self:ShowSteps(info)
    end, Invites.info)
end

function Invite:ShowSteps(info)
    self:List("window/steps", Steps.Of("invite"), function(cell, step)
        local view = cell:At(nil):GetComponent(Match3.Views.UIInviteFriendsInviteCodeRewardItemView)
        view:Init(("%d,%d"):format(step.free.id, step.free.count))
        view:SetClaimDone(step.number <= info.claimLevel)
        view:SetClaimEnable(step.number > info.claimLevel and step.number <= info.claimLevel + info.rewards)
        cell:Text("need", step.need)
    end)
    self:Allow("window/collect", info.rewards > 0)
end

function Invite:Collect()
    self:Allow("window/collect", false)
    Http:ReceiveInviteFriendsReward(Match3.Datas.SCommonParam(), function(reply)
        self:Give(reply.productModels, 0)
    end, function(code) self:Refused("window/collect", code) end)
end

-- Gives one prize after the other; a box is opened before the next prize.
function Invite:Give(prizes, at)
    if at < prizes.Count then
        Goods.Give(prizes[at], KIND, self:At("window/steps"), function() self:Give(prizes, at + 1) end)
    else
        self:Ask()
    end
end

-- New players enter their friend's code for a first reward, and collect a second one some trophies later.
function Invite:ShowFriendsCode()
    local state, team = Preferences.GetInt(STATE), Http.LoginResult.team
    local isNew = Tools:GetTimeStamp(false) - (tonumber(team.create_time) or 0) < DAYS_TO_SAY * MS_A_DAY
    local isShown = state == CAME or state == NONE and isNew
    self:At("window").Rect.Height = self.height - (isShown and 0 or HEIGHT_OF_CODE)
    self:Show("window/friend", isShown)
    self:Show("window/friend/field", state == NONE)
    self:Text("window/friend/words", state == CAME and self.Say("invite.second", SECOND_PRESENT_CUPS) or "")
    self:Text("window/friend/ok", self.Say(state == CAME and "persion.btn.claim" or "win.btn.yes"))
    self:Allow("window/friend/ok", state == NONE or team.max_cup >= SECOND_PRESENT_CUPS)
    self:Press("window/friend/ok", state == CAME and self.TakeSecond or self.SayFriend)
end

function Invite:SayFriend()
    local param, field = Match3.Datas.SInviteFriendsCodeParam(), self:At("window/friend/field"):GetComponent(CS.Orrin.InputField)
    param.inviterCode = field.Text:match("^%s*(.-)%s*$")
    if param.inviterCode == "" then
        return field:Focus()
    end
    self:Allow("window/friend/ok", false)
    Http:FillInviteCodeReward1(param, function(reply) self:Advance(CAME, reply.productModel) end, function(code)
        if code == TAKEN then
            self:Advance(CAME)
        else
            self:Refused("window/friend/ok", "invite.wrong")
        end
    end)
end

function Invite:TakeSecond()
    self:Allow("window/friend/ok", false)
    Http:FillInviteCodeReward2(Match3.Datas.SCommonParam(), function(reply) self:Advance(DONE, reply) end, function(code)
        if code == TAKEN then
            self:Advance(DONE)
        else
            self:Refused("window/friend/ok", code)
        end
    end)
end

function Invite:Advance(state, present)
    Preferences.SetInt(STATE, state)
    if self.gameObject:IsValid() then
        if present then
            Goods.Give(present, KIND, self:At("window/friend/ok"))
        end
        self:ShowFriendsCode()
    end
end

return Invite
