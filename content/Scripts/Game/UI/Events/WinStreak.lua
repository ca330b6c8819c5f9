-- A winning streak: each win brings the next prize. Once per run, a lost streak can go on for coins or with the season pass.
local Events = require("Game/Lobby/Events")
local EventPath = require("Game/UI/Events/EventPath")
local EventSteps = require("Game/Lobby/EventSteps")
local Lobby = require("Game/Lobby/Lobby")
local Shop = require("Game/Lobby/Shop")
local Match3, Orrin = CS.Vellaro.Match3, CS.Orrin
local Http = Match3.Services.HttpService.Instance

local UNLIT = Orrin.Color.Parse("#b9a6e0")

local WinStreak = EventPath.extend { id = Events.STREAK }

-- The queue calls twice, and only the second call says who opened it.
function WinStreak:Init() end

function WinStreak:Open(isPositive)
    if self.hasBegun then
        self.native.IsPositive = isPositive
    else
        self:Begin(nil, isPositive)
    end
end

function WinStreak:Fill()
    Events.Seen(self.id)
    for _, name in ipairs { "time", "due", "play", "lost" } do
        self:Show("window/" .. name, false)
    end
    self:Press("window/play", function()
        self:Close()
        Lobby.Play()
    end)
    self:Ask()
end

function WinStreak:Refresh()
    local info, view = self.event.activityInfo, self.view
    local steps, wins = EventSteps.Of(self.id, info)
    local due
    for place, step in ipairs(steps) do
        self:At("window/wins/win" .. place):GetComponent(Match3.Views.UIWinProgressItem):Init(info, place - 1)
        due = due or step.free.state == "open" and step or nil
    end
    view.ProgressWintext.Text = tostring(wins)
    self:Show("window/rays", wins > 0)
    self:At("window/flame"):GetComponent(Orrin.Image).Color = wins > 0 and Orrin.Color.White or UNLIT
    if self.wins ~= wins then
        self.wins = wins
        view._uIWinStreakProgress:SetDefProgre(#steps, math.min(Lobby.shown.streak or wins, wins))
        view._uIWinStreakProgress:SetData(wins, #steps)
        Lobby.shown.streak = wins
    end
    -- It can be saved only while there is something to win.
    local isLost = info.failCount > 0 and self.isRunning
    self:Show("window/due", due and not isLost)
    self:Show("window/play", not due and not isLost and self.isRunning)
    self:Show("window/lost", isLost)
    self:Text("window/over", (due or self.isRunning) and "" or self.Say("board.missed"))
    if due then
        view._uIWinStreakGetPrize:UPdataPrize(info, view._starTransfron)
        self:Press(view._uIWinStreakGetPrize._getPrizeButton, function() self:Collect(due) end)
    end
end

function WinStreak:ShowMore(info, isRunning)
    if info.failCount == 0 or not isRunning then
        return
    end
    local lost, price = Match3.Datas.RewardActivityResult(), info.unlockCoins
    lost.activityInfo = info
    self.view._uIWinStreakLosePnl:Init(lost)
    self:Press(self.view._payContinunBtn, function() self:GoOn(price) end)
    self:Press(self.view._seasonpsssRevivalBtn, function() self:GiveWay("SeasonPass") end)
end

function WinStreak:GoOn(price)
    local button = self.view._payContinunBtn
    if not Shop.HasCoins(price) then
        return
    end
    self:Allow(button, false)
    Http:RequestCleanWinStreak(function()
        Match3.SignalBus.OnCoinFromServer(Http.LoginResult.team.coin - price)
        self:Allow(button, true)
        self:Ask()
    end, function(code) self:RefusedAnew(button, code) end)
end

function WinStreak:Collect(step)
    local button = self.view._uIWinStreakGetPrize._getPrizeButton
    self:Allow(button, false)
    Http:RequestWinStreak(function(reply)
        require("Game/UI/Base/Goods").Give(reply, Match3.Datas.CommodityType.None, self:At("window/wins/win" .. step.number), function()
            self:Allow(button, true)
            self:Ask()
        end)
    end, function(code) self:RefusedAnew(button, code) end)
end

return WinStreak
