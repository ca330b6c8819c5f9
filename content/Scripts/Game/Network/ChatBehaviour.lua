-- The chat: the team's room and matches between friends, over one socket.
--
-- The client sends "1001:team:user:game{}" to enter the room, "1002:team:user:game{...}" to speak and
-- "1003:0:user:game{...}" to reach a friend. The server sends JSON whose "type" says what it is:
--   1 the room, after entering it: {online, cache}      2 a chat message: {uid, nick, icon, msg, sendTime, mark, ...}
--   3 a wish for a card                                   4 a chat message that came too soon after others
--   71 somebody is looking for an opponent: {nick}
--   61 invitation (value: cups; msg: the kind of battle)  62 answer (1, or 0 to withdraw too)  63 ready  64 rematch (1 or 0)
local json = require("rapidjson")

local ChatService = CS.Vellaro.Match3.Services.ChatService
local ChatSocketManager = CS.Vellaro.Match3.Managers.ChatSocketManager
local HttpService = CS.Vellaro.Match3.Services.HttpService
local ChatWebSocket = CS.Vellaro.Tools.ChatWebSocket
local Defines = CS.Vellaro.Match3.Defines
local Json = CS.Vellaro.Tools.Json
local Datas = CS.Vellaro.Match3.Datas
local SignalBus = CS.Vellaro.Match3.SignalBus
local TansyTools = CS.Vellaro.Tools.TansyTools

local Challenge, Host = require("Game/Lobby/Challenge"), require("Game/Lobby/Host")

local GAME = 15
local SEARCH = 71
local ROOM, MESSAGE, TOO_FAST, INVITATION, ANSWER, READY, REMATCH = 1, 2, 4, 61, 62, 63, 64
local RECONNECT_SECONDS, TRIES_TO_TELL = 5, 3

local function team()
    local user = HttpService.Instance.LoginResult
    return user and user.team and user.team.tid or 0
end

-- The placeholders are numbered as in native texts: {0}, {1}, ...
local function fill(form, ...)
    local values = { ... }
    return (form:gsub("{(%d)}", function(i)
        return tostring(values[i + 1])
    end))
end

local function escape(text)
    return (text:gsub("[^%w%-._~]", function(c)
        return ("%%%02X"):format(c:byte())
    end))
end

local function address(service)
    return ("%s?gid=%d&tid=%d&uid=%s"):format(service.Url, service.Gid, team(), escape(service.Uid))
end

-- The record with these fields, as messages carry it.
local function write(record, fields)
    for key, value in pairs(fields) do
        record[key] = value
    end
    return Json.Write(record)
end

hotfix(ChatService, "StartSocket", function(self, url, uid, gid, autoReconnect)
    self:StopChatWS()
    local own = private(self)
    self.Url, self.Uid, self.Gid = url, uid, gid
    own._autoReconnect = autoReconnect
    local socket = ChatWebSocket()
    own._chatWS = socket
    socket.OnConnected = function() own:OnWebSocketConnected() end
    socket.OnReceived = function(content) own:OnReceived(content) end
    socket.OnReceivedBytes = function(bytes) own:OnReceivedBytes(bytes) end
    socket.OnClose = function() own:OnClose() end
    socket.OnHeartbeatFailed = function() own:OnHeartbeatFailed() end
    socket.OnReceivedHeartbeat = function() own:OnReceivedHeartbeat() end
    socket:Connect(address(self))
    own:HeartbeatCheckTimeout()
end)

hotfix(ChatService, "HeartbeatCheckTimeout", function(self)
    local own, tries = private(self), 0
    local check = TansyTools.Instance:DOLoopExec(RECONNECT_SECONDS, function()
        if own._autoReconnect and own._chatWS and not self.IsConnected then
            own._chatWS:Reconnect(address(self))
            tries = tries + 1
            -- A battle has its own ways to wait.
            if tries % TRIES_TO_TELL == 0 and Host.IsElsewhere() and CS.Vellaro.Match3.MainPageController.Instance then
                Host.TellGone()
            end
        else
            tries = 0
        end
    end, true)
    own._retryHeartbeatConnectTweener = check
    -- Leaving a battle kills all tweens, but the connection outlives it.
    check:OnKill(function()
        if own._autoReconnect then
            own:HeartbeatCheckTimeout()
        end
    end)
end)

hotfix(ChatService, "JoinChatRoom", function(self)
    local own = private(self)
    if own._chatWS and team() ~= 0 then
        own._chatWS:SendMsg(fill(own._JoinTeamChatMsg, team(), self.Uid, self.Gid, "{}"))
    end
end)

-- Messages sent but not yet echoed by the server, oldest first. If the connection broke, the next one sends them again; the
-- server recognises repeats by `mark`, sender and time.
local unheard = {}

local function forget(mark)
    for place, said in ipairs(unheard) do
        if said.mark == mark then
            return table.remove(unheard, place)
        end
    end
end

local function sayAgain(service, heard)
    for _, text in ipairs(heard) do
        forget(json.decode(text).mark)
    end
    for place = #unheard, 1, -1 do
        if unheard[place].team ~= team() then
            table.remove(unheard, place)
        end
    end
    for _, said in ipairs(unheard) do
        private(service)._chatWS:SendMsg(said.text)
    end
end

hotfix(ChatService, "SendChatMsg", function(self, msg, post)
    local own = private(self)
    if not own._chatWS or msg == "" then
        return
    end
    local user, time = HttpService.Instance.LoginResult, tostring(TansyTools.Instance:GetTimeStamp(false))
    local text = fill(own._sendChatMsg, team(), self.Uid, self.Gid, write(Datas.ChatData(), {
        uid = self.Uid,
        nick = user.nickName,
        icon = user.icon,
        msg = msg,
        teamPostType = post,
        sendTime = time,
    }))
    table.insert(unheard, { mark = self.Uid .. ":" .. time, team = team(), text = text })
    own._chatWS:SendMsg(text)
    CS.Vellaro.Tools.Moments.Tell("chat")
end)

local function toFriend(service, kind, friend, value, msg)
    local own, user = private(service), HttpService.Instance.LoginResult
    own:SendFriendsImData(write(Datas.FriendMatchData(), {
        type = kind,
        uid = service.Uid,
        nick = user.nickName,
        icon = user.icon,
        value = value,
        destuid = friend,
        msg = msg,
        time = kind == INVITATION and Challenge.since or nil,
        version = own._version,
        key = value == 0 and Challenge.KeyOf(msg) or nil,
    }))
end

hotfix(ChatService, "BattleRequestFriendsMatch", function(self, friend)
    toFriend(self, INVITATION, friend, HttpService.Instance.LoginResult.team.g_cup, Challenge.Words())
end)

hotfix(ChatService, "BattleResponseFriendsMatch", function(self, friend, value, msg)
    toFriend(self, ANSWER, friend, value, msg)
end)

hotfix(ChatService, "BattleFirendsRematch", function(self, friend, value)
    toFriend(self, REMATCH, friend, value, "")
end)

hotfix(ChatSocketManager, "StartSocket", function(self)
    local service = ChatService.Instance
    service.OnSocketConnected = function() private(self):OnWSConnected() end
    service.OnSocketDisconnected = function() require("Game/Lobby/Invitation").Lose() end
    service.OnSocketReceived = function(msg) private(self):OnReceiveMsg(msg) end
    service:StartSocket(Defines.HttpVal.IMUri, HttpService.Instance.Uid, GAME, true)
end)

hotfix(ChatSocketManager, "StopSocket", function()
    ChatService.Instance:StopChatWS()
end)

hotfix(ChatSocketManager, "EnterChatRoom", function(_, isBeforeJoinedTeam)
    if not isBeforeJoinedTeam or not ChatService.Instance.IsJoinedTeam then
        ChatService.Instance:JoinChatRoom()
    end
end)

hotfix(ChatSocketManager, "QuitChatRoom", function()
    ChatService.Instance:QuitChatRoom()
end)

hotfix(ChatSocketManager, "OnWSConnected", function(self)
    Challenge.AskAgain()
    if self.OnSocketConnected then
        self.OnSocketConnected()
    end
end)

local lobbySignals = { [INVITATION] = "OnRequestFriendMatch", [ANSWER] = "OnReplyFriendMatch", [READY] = "OnInviteesReady", [REMATCH] = "OnFriendRematch" }

local lastAnswer

local function hearFriend(self, data)
    -- The server repeats an answer if the connection broke while the player was waiting.
    if data.type == ANSWER then
        local answer = data.uid .. ":" .. (data.time or "")
        if answer == lastAnswer then
            return
        end
        lastAnswer = answer
    end
    -- They asked each other at the same moment, and for the server both have said yes. Or the server repeats an invitation after
    -- a lost connection.
    if data.type == INVITATION and (data.uid == Challenge.asked and data.msg == Challenge.Words() or Challenge.IsAsked(data.uid)) then
        return
    end
    if self.OnFriendsMatchProtocol then
        self.OnFriendsMatchProtocol(data.type, data)
    end
    if data.type == INVITATION then
        HttpService.Instance.CanMatch = Challenge.IsFree()
    elseif data.type == ANSWER then
        local words = Challenge.Hear(data)
        if not words then
            return
        elseif data.value == 0 then
            data.msg = Challenge.Read(data, words)
        end
    end
    local signal = SignalBus[lobbySignals[data.type]]
    if signal then
        signal(data)
    elseif data.type == INVITATION then
        ChatService.Instance:BattleResponseFriendsMatch(data.uid, 0, TansyTools.Instance:GetLocalizedString("win.challenge.busy.tip"))
    end
end

hotfix(ChatSocketManager, "OnReceiveMsg", function(self, msg)
    local readable, data = pcall(json.decode, msg)
    if not readable or type(data) ~= "table" or math.type(data.type) ~= "integer" then
        CS.Vellaro.Tools.VLDebug.LogWarning("chat message without a type")
        return
    end
    if self:IsFriendsMatchSocket(data.type) then
        hearFriend(self, data)
        return
    end
    if data.type == SEARCH then
        if data.over then
            require("Game/Lobby/Invitation").End(data.uid)
        else
            require("Game/Lobby/Lobby").TellSearch(data)
        end
        return
    end
    if data.type == ROOM then
        private(ChatService.Instance).IsJoinedTeam = true
        if data.cache then
            sayAgain(ChatService.Instance, data.cache)
        end
    elseif data.type == MESSAGE or data.type == TOO_FAST then
        forget(data.mark)
    end
    if self.OnChatProtocol then
        self.OnChatProtocol(data.type, msg)
    end
end)
