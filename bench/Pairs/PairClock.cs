using System.IO.MemoryMappedFiles;

namespace Vellaro.Bench;

/// <summary>Shares the stepped time of two client processes and their server. A client that is far ahead waits, and so does one with
/// messages on their way to it.</summary>
internal sealed class PairClock : IDisposable
{
    /// <summary>How many steps one client may be ahead of the other; real devices differ by more.</summary>
    private const long Lead = 20;
    private const long Resting = long.MaxValue;

    private readonly MemoryMappedFile _file;
    private readonly MemoryMappedViewAccessor _view;
    private readonly int? _side;

    /// <summary>Without a side, it only watches.</summary>
    public PairClock(string folder, int? side = null)
    {
        _file = MemoryMappedFile.CreateFromFile(Path.Combine(folder, "pair.clock"), FileMode.OpenOrCreate, null, 256);
        (_view, _side) = (_file.CreateViewAccessor(), side);
    }

    /// <summary>The step of the client that is further ahead.</summary>
    public long Latest => Math.Max(Awake(0), Awake(1));

    /// <summary>Frames that the other side has handed to its open connection.</summary>
    public long OtherSent => Other(2);

    public void Dispose()
    {
        if (_side != null)
        {
            Write(0, Resting);
            Write(1, long.MaxValue);
        }
        _view.Dispose();
        _file.Dispose();
    }

    /// <summary>False when the other side is gone.</summary>
    public bool Advance(long step, long sent)
    {
        Write(2, sent);
        Write(0, step);
        return WaitUntil(() => step <= Other(0) + Lead || Other(0) == Resting);
    }

    /// <summary>Lets both begin their next battle together; returns the step at which to continue.</summary>
    public long Meet(long step, int battle)
    {
        Write(0, Resting);
        Write(1, battle);
        WaitUntil(() => Other(1) >= battle);
        var next = Math.Max(step, Awake(1 - _side!.Value));
        Write(0, next);
        return next;
    }

    /// <summary>For a side that takes no part itself: the other may begin this battle, in its own time.</summary>
    public void Invite(int battle)
    {
        Write(0, Resting);
        Write(1, battle);
    }

    /// <summary>Whether the other side is ready for this battle.</summary>
    public bool IsReady(int battle) => Other(1) >= battle;

    /// <summary>The other side waits, or goes on in its own time.</summary>
    public void Hold(bool isHeld) => Write(0, isHeld ? Read(1 - _side!.Value, 0) : Resting);

    private static bool WaitUntil(Func<bool> condition)
    {
        var patience = Environment.TickCount64 + 60_000;
        for (var spins = 0; !condition(); spins++)
        {
            if (Environment.TickCount64 > patience)
                return false;
            if (spins < 50)
                Thread.SpinWait(20);
            else
                Thread.Sleep(spins < 100 ? 0 : 1);
        }
        return true;
    }

    private long Awake(int side) => Read(side, 0) is var step and not Resting ? step : 0;
    private long Other(int what) => Read(1 - _side!.Value, what);
    private long Read(int side, int what) => _view.ReadInt64((side * 4 + what) * sizeof(long));
    private void Write(int what, long value) => _view.Write((_side!.Value * 4 + what) * sizeof(long), value);
}
