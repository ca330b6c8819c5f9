-- The behaviour of sockets that scripts create from BestWS: they open, send, watch for silence and pass on what arrives.
local BestWS = CS.Vellaro.Tools.BestWS
local BaseWebSocket = CS.Vellaro.Tools.BaseWebSocket

local function raise(event)
    if event then
        event()
    end
end

hotfix(BestWS, "Connect", function(self, url, team, user, game)
    base(BestWS, "Connect")(self, url, team, user, game)
    private(self):Open()
end)

hotfix(BaseWebSocket, "StartHeartbeat", function(self)
    private(self):BeatInBackground()
end)

hotfix(BestWS, "SendOriginalMsg", function(self, content)
    local socket = private(self)._webSocket
    if socket then
        socket:Send(content)
    end
end)

hotfix(BestWS, "SendMsg(String)", function(self, content)
    local form = private(self)._contentPrefix
    self:SendOriginalMsg((form:gsub("{0}", function() return content end)))
end)

hotfix(BestWS, "SendMsg(Byte[])", function(self, bytes)
    local socket = private(self)._webSocket
    if socket then
        socket:SendBytes(bytes)
    end
    return socket ~= nil
end)

hotfix(BestWS, "OnWebSocketOpen", function(self)
    self:StartHeartbeat()
    self:StartCountTimeout()
    raise(self.OnConnected)
end)

hotfix(BestWS, "OnMessageReceived(WebSocketClient,String)", function(self, _, text)
    self:RefreshTimeout()
    self:OnStringMessageReceived(text)
end)

hotfix(BestWS, "OnMessageReceived(WebSocketClient,Byte[])", function(self, _, bytes)
    self:RefreshTimeout()
    self:OnBinaryMessageReceived(bytes)
end)

local function lost(self)
    self:StopHeartbeat()
    self:StopTimeout()
    self:ClearEvents()
    private(self)._webSocket = nil
    raise(self.OnUnexpectedClose)
end

hotfix(BestWS, "OnWebSocketClosed", lost)
hotfix(BestWS, "OnError", lost)
