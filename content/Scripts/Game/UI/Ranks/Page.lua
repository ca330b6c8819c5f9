-- One leaderboard: requests its list when it is first seen, and again when the list is out of date.
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance
local SignalBus = Match3.SignalBus

-- How each list is requested, where it is stored, and which signals change the player's own row.
local KINDS = {
    world = { ask = "GetWorldRankPlayerList", ranks = "PersonWorldRanksResult" },
    country = { ask = "GetCountryRankPlayerList", ranks = "PersonCountryRanksResult" },
    teams = { ask = "GetTeamRankPlayerList", ranks = "TeamRanksResult", isTeam = true },
}
local OF_TEAM, OF_PLAYER = { "OnNickNameChanged", "OnChangeTeamNameNickName" }, { "OnNickNameChanged", "OnChangeTeamNameNickName", "OnAvataChanged", "OnFlagChanged" }
local FRESH = 60

local Page = require("Game/UI/Base/View").extend()

function Page:Init()
    self.about = KINDS[self.gameObject.Name]
    for _, slot in ipairs(self.about.isTeam and OF_TEAM or OF_PLAYER) do
        SignalBus["add_" .. slot](self.view.InfoChanged)
    end
    self:Press("self", function() self:Go() end)
end

function Page:ShowRank()
    if not self.askedAt and Http[self.about.ranks].rankList then
        self:ShowList()
    elseif not self.askedAt then
        self.waiting = self:Wait("list", function() self:ShowRank() end)
    end
    self.askedAt = CS.Orrin.Time.Now
    self.view[self.about.ask](self.view)
end

-- Requests the list again if it is out of date.
function Page:Check()
    if not self.askedAt or CS.Orrin.Time.Now - self.askedAt > FRESH then
        self:ShowRank()
    end
end
Page.CheckWordRankList, Page.CheckedCountryRankList, Page.InsselfTeam = Page.Check, Page.Check, Page.Check

function Page:ShowList()
    local list = Http[self.about.ranks].rankList
    if self.waiting then
        self.waiting:End()
        self.waiting = nil
    end
    self:Text("none", (not list or list.Count == 0) and self.Say("rank.none") or "")
    self:InfoChange()
    self.view._pageScroller:ReloadData()
    local cells = self:At("list/cells"):GetComponent(CS.Orrin.CellList)
    local rowsInView = math.floor(self:At("list").Rect.Height / (self.view._scrollerRectTrans.Height + cells.Spacing.Y))
    if self.self and (self.place < 0 or self.place >= rowsInView) then
        self.view:ShowSelf()
    end
end

-- Updates the player's own row. Players without a team have none among teams.
function Page:InfoChange()
    local own = self.view._propItem
    if self.about.isTeam then
        local list = Http.TeamRanksResult.rankList
        self.view.MyTeamId = Http.LoginResult.team.tid
        self.place = self.view:IndexOfSelf()
        self.self = self.place >= 0 and list[self.place] or nil
        own.OnClickTeamIteam = function(team) self:GetTeamInfo(team.tid) end
        if self.self then
            own:ShowTeamInfo(self.self, self.place)
        end
    else
        self.self = self.view:selfInfo()
        self.view.resultPlayerRank = self.self
        self.place = self.view:IndexOfSelf()
        own.OnClickPlayerIteam = function() self:Go() end
        own:ShowPlayerInfo(self.self, self.place)
    end
end

-- Scrolls to the player's own place, or opens their profile if they have none.
function Page:Go()
    if self.place >= 0 then
        self:At("list/cells"):GetComponent(CS.Orrin.CellList):ScrollTo(self.place, 0.4)
    elseif SignalBus.OnPlayerInfoViewOpen then
        SignalBus.OnPlayerInfoViewOpen(Http.LoginResult.uid)
    end
end

function Page:GetTeamInfo(tid)
    require("Game/Lobby/Team").Show(tid)
end

function Page:GetSelfTeam(team)
    return team.tid
end

return Page
