-- The team's page: the chat, or a list of teams to join for players without one.
local Sheets = require("Game/UI/Common/Sheets")
local Team = require("Game/Lobby/Team")
local TeamChat = require("Game/Lobby/TeamChat")
local Windows = require("Game/UI/Base/Windows")
local Script = CS.ZEPHEngine.Lua.LuaObjectBehaviour
local Preferences = CS.Orrin.Preferences

local UNLOCKED, TALK, TEAMS, SEARCH = "UnlockTeam", 1, 2, 3

local TeamPage = require("Game/UI/Base/View").extend()

local function script(view)
    local behaviour = view:GetComponent(Script)
    behaviour:InitBinder()
    return behaviour.Table
end

function TeamPage:Init()
    local view = self.view
    CS.Vellaro.Match3.MainPageController.Instance.TeamPagePresenter = view
    self.talk = view._teamChatPageView._chatListView
    self.members = view._teamChatPageView._chatMemberListView
    self.list = view._teamTeamPageView._teamListView
    for _, part in ipairs { self.talk, self.members } do
        script(part).turn = function(isTalk) self:Turn(isTalk) end
    end
    self:Press("teams/found", function() Windows.Open("NewTeam") end)
    self.choose = Sheets.In(self, { "tabs/toTalk", "tabs/toTeams", "tabs/toSearch" }, function(place)
        self.Sound("AL_Normal_Click")
        self:Open(place)
    end)
    for _, slot in ipairs { "OnJoinTeam", "OnTeamLeave" } do
        self:Listen(slot, function() self:Refresh(slot == "OnJoinTeam") end)
    end
    self:Listen("OnSetSettingRedPointState", function() self:ShowUnread() end)
    if Preferences.GetInt(UNLOCKED) == 1 then
        self:Begin()
    else
        self:Show("tabs", false)
        script(view._teamLockView).unlocked = function()
            Preferences.SetInt(UNLOCKED, 1)
            self:Show("tabs", true)
            self:Begin()
        end
        view._teamLockView:Init()
    end
end

function TeamPage:Begin()
    self.hasBegun = true
    self.choose(Team.Id() ~= 0 and TALK or TEAMS)
    self:ShowUnread()
end

-- Refreshes the page, as others have been active in the meantime.
function TeamPage:Shown()
    if self.hasBegun then
        self:Open(self.place)
    end
end

function TeamPage:Hidden()
    TeamChat.changed = nil
end

function TeamPage:Open(place)
    if place == TALK and Team.Id() == 0 then
        return self.choose(TEAMS)
    end
    self.place = place
    self:Show("own", place == TALK)
    self:Show("teams", place == TEAMS)
    self:Show("search", place == SEARCH)
    TeamChat.changed = nil
    if place == TALK then
        self:Turn(true)
    elseif place == TEAMS then
        self.list:Init()
        self:Show("teams/found", Team.Id() == 0)
    end
end

-- Switches between the chat and the member list.
function TeamPage:Turn(isTalk)
    self.talk.Object:SetActive(isTalk)
    self.members.Object:SetActive(not isTalk)
    local shown = isTalk and self.talk or self.members
    shown:Init()
end

function TeamPage:Refresh(hasJoined)
    if not hasJoined then
        Team.Forget()
    end
    if self.hasBegun and self.gameObject.ActiveSelf then
        if hasJoined and self.place ~= TALK then
            self.choose(TALK)
        else
            self:Open(self.place)
        end
    end
end

function TeamPage:ShowUnread()
    local count = Team.Id() ~= 0 and TeamChat.Unread() or 0
    self:Show("tabs/unread", count > 0)
    self:Text("tabs/unread", count)
end

return TeamPage
