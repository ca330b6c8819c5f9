-- Wins in a row. Once in a run a lost row can go on for coins; for nothing with the season pass.
local Events = require("Game/Lobby/Events")
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local WinStreak = require("Game/UI/Event/EventPath").extend { id = Events.STREAK }

-- The queue tells with the second call who opened it.
function WinStreak:Init() end

function WinStreak:Open(isPositive)
    self:Begin(nil, isPositive)
end

function WinStreak:ShowMore(info)
    if info.failCount == 0 then
        return self:Show("window/main", false)
    end
    local price = info.unlockCoins
    self:Text("window/about", self.Say("event.13.lost", info.failCount))
    self:ShowMain(price > 0 and self.Say("event.13.go", price) or self.Say("event.13.free"), function() self:GoOn(price) end)
end

function WinStreak:GoOn(price)
    if Http.LoginResult.team.coin < price then
        return Tools:OpenTextTip(self.Say("prop.buy.no.Epic.cn"), nil)
    end
    self:Allow("window/main", false)
    Http:RequestCleanWinStreak(function()
        Match3.SignalBus.OnCoinFromServer(Http.LoginResult.team.coin - price)
        self:Allow("window/main", true)
        self:Text("window/about", self.Say("event.13.doc"))
        self:Ask()
    end, function(code) self:Refused("window/main", code) end)
end

function WinStreak:Claim(_, done, failed)
    Http:RequestWinStreak(done, failed)
end

return WinStreak
