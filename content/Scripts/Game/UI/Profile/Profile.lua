-- A player's picture, name and figures. Players can change their own; friends and teammates can be asked to play.
local Lobby = require("Game/Lobby/Lobby")
local Windows = require("Game/UI/Base/Windows")
local Challenge = require("Game/Lobby/Challenge")
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance

local HEIGHT_OF_WAYS = 280

local Profile = require("Game/UI/Base/Window").extend()

-- The server's latest data on players, by their numbers.
local known = {}

-- `uid`: whose profile; the player's own by default.
function Profile:Fill(uid)
    self.uid = uid or Http.LoginResult.uid
    self.isOwn = self.uid == Http.LoginResult.uid
    for _, part in ipairs { "window/rename", "window/picture/pencil" } do
        self:Show(part, self.isOwn)
    end
    self:Press("window/rename", function() self:Change("ChangeName") end)
    self:Press("window/picture", function() self:Change("ChangeIcon") end)
    self:At("window/picture"):GetComponent(CS.Orrin.Button).Enabled = self.isOwn
    self:ShowWays(false)
    self:ShowPlayerInfo(self.uid)
end

function Profile:Change(window)
    Windows.Open(window, nil, function(hasChanged)
        if hasChanged and self.gameObject:IsValid() then
            self:ShowPlayerInfo(self.uid)
        end
    end)
end

function Profile:ShowPlayerInfo(uid)
    local view, param = self.view, Match3.Datas.SOtherInfo()
    param.matchUid = uid
    self:Await("window", function(done, failed)
        local function finish(callback, answer)
            if view:IsValid() then
                view._isRequestingUserData = false
            end
            callback(answer)
        end
        view._isRequestingUserData = true
        Http:RequestUserGeneralInfo(param, function(player)
            known[uid] = player
            finish(done, player)
        end, function(code) finish(failed, code) end)
    end, function(player) self:ShowPlayer(player) end, known[uid])
end

function Profile:ShowPlayer(player)
    local view = self.view
    view._nameInput.Text = player.nickName or ""
    self:Text("window/team/name", Lobby.TeamName(player.uid, player.teamName) or self.Say("rank.noteam"))
    self:Text("window/cups/text", player.cup)
    Lobby.ShowFlag(view._Flag, player.avatar and player.avatar.avatarFrame or player.countryCode)
    Match3.Utilities.Match3Util.GetUserPhotoSprite(player.icon, player.avatar, function(icon)
        if view._userIcom:IsValid() then
            view._userIcom.Sprite = icon
        end
    end)
    local figures = {
        _gamePlayed = player.totalGameCount, _winningGames = player.winCount,
        _winRateScore = CS.Vellaro.Tools.LocalNumbers.Percent(player.winCount / math.max(1, player.totalGameCount)),
        _starsEarned = player.totalStar, _longestWinStreak = player.longWinCount, _currentWinStreak = player.currentWinCount,
        _bestGameScore = player.maxScore, _averageScore = player.avgScore,
    }
    for label, figure in pairs(figures) do
        view[label].Text = tostring(figure)
    end
    Challenge.WhenClose(player, function() self:ShowWays(true, player.online) end)
end

-- Makes the window as high as its content. Only players who are there can be asked.
function Profile:ShowWays(areShown, isThere)
    if not self.gameObject:IsValid() then
        return
    end
    local panel = self:At("window").Rect
    self.height = self.height or panel.Height
    panel.Height = self.height - (areShown and 0 or HEIGHT_OF_WAYS)
    self:Show("window/ways", areShown)
    for way, kind in pairs { challenge = Challenge.DUEL, together = Challenge.TOGETHER } do
        self:Allow("window/ways/" .. way, isThere)
        self:Press("window/ways/" .. way, function()
            self:Close()
            Challenge.Ask(self.uid, self.view._nameInput.Text, kind)
        end)
    end
end

return Profile
