-- What the sockets that scripts make of BestWS do: they open, send, and pass on what arrives.
local BestWS = CS.Vellaro.Tools.BestWS
local BaseWebSocket = CS.Vellaro.Tools.BaseWebSocket
local WebSocketClient = CS.Vellaro.Tools.WebSocketClient

hotfix(BestWS, "Connect", function(self, url, team, user, game)
    local own = private(self)
    own:ClearEvents()
    base(BestWS, "Connect")(self, url, team, user, game)
    local socket = WebSocketClient(own._wsuri)
    own._webSocket = socket
    socket.add_OnOpen(socket, function()
        self:StartHeartbeat()
        self:StartCountTimeout()
        if self.OnConnected then
            self.OnConnected()
        end
    end)
    socket.add_OnMessage(socket, function(_, text)
        self:RefreshTimeout()
        self:OnStringMessageReceived(text)
    end)
    socket.add_OnBinary(socket, function(_, bytes)
        self:RefreshTimeout()
        self:OnBinaryMessageReceived(bytes)
    end)
    local function lost()
        self:StopHeartbeat()
        self:StopTimeout()
        own._webSocket = nil
        if self.OnUnexpectedClose then
            self.OnUnexpectedClose()
        end
    end
    socket.add_OnClosed(socket, lost)
    socket.add_OnError(socket, lost)
    socket:Open()
end)

hotfix(BestWS, "SendOriginalMsg", function(self, content)
    local socket = private(self)._webSocket
    if socket then
        socket:Send(content)
    end
end)

hotfix(BestWS, "SendMsg", function(self, content)
    local own = private(self)
    if not own._webSocket then
        return false
    end
    own._webSocket:Send(content)
    return true
end)
