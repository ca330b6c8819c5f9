using System.Collections;

namespace Vellaro.Tools;

/// <summary>Sends a frame at regular intervals, which the other side returns. This measures latency and detects a dead
/// connection.</summary>
public sealed class Heartbeat
{
    private readonly WebSocketClient _socket;
    private readonly byte[] _frame;
    private readonly Action _onTimeout;
    private readonly Routine _routine;
    private long _sentAt;
    private bool _isAnswered = true;

    public Heartbeat(WebSocketClient socket, byte[] frame, Action onTimeout)
    {
        (_socket, _frame, _onTimeout) = (socket, frame, onTimeout);
        socket.OnBinary += Listen;
        _routine = Routines.Start(Beat());
    }

    public int Interval { get; set; } = WSManager.DefaultInterval;
    public int MilliTimeout { get; set; } = WSManager.DefaultMilliTimeout;

    /// <summary>Milliseconds from a beat to its answer.</summary>
    public int Latency { get; private set; }

    internal bool IsAwaiting => !_isAnswered;

    public bool IsAnswer(byte[] bytes) => bytes.AsSpan().SequenceEqual(_frame);

    public void Cancel()
    {
        _socket.OnBinary -= Listen;
        _routine.Stop();
    }

    private void Listen(WebSocketClient sender, byte[] bytes)
    {
        if (_isAnswered || !IsAnswer(bytes))
            return;
        _isAnswered = true;
        Latency = (int)Time.Provider.GetElapsedTime(_sentAt).TotalMilliseconds;
    }

    private IEnumerator Beat()
    {
        yield return Wait.Until(() => _socket.State == WebSocketStates.Open);
        while (true)
        {
            if (_isAnswered)
            {
                (_isAnswered, _sentAt) = (false, Time.Provider.GetTimestamp());
                _socket.SendBytes(_frame);
            }
            else if (Time.Provider.GetElapsedTime(_sentAt).TotalMilliseconds > MilliTimeout)
            {
                _onTimeout();
                yield break;
            }
            yield return Wait.RealSeconds(Interval);
        }
    }
}
