namespace Vellaro.Match3.Services;

/// The standard's states of a socket.
public enum WebSocketState
{
    None,
    Connecting,
    Open,
    CloseSent,
    CloseReceived,
    Closed,
    Aborted,
}
