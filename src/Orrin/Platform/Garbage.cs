using System.Runtime;

namespace Orrin;

/// When the runtime looks for memory that is no longer used. That stops the game for some milliseconds, so it is done while a
/// picture covers everything.
public static class Garbage
{
    /// A battle takes a tenth of it.
    private const long Room = 128L << 20;

    public static void CollectUnseen()
    {
        EndRoom();
        // What has just been made is moved on twice, and lies where the next collection does not look.
        GC.Collect(0);
        GC.Collect();
    }

    /// And not again before all that a battle needs has been used. The lobby stays as long as it likes: there the collection that
    /// follows so much room would be seen.
    public static void CollectForBattle()
    {
        CollectUnseen();
        if (Graphics.IsOn)
            GC.TryStartNoGCRegion(Room);
    }

    private static void EndRoom()
    {
        if (GCSettings.LatencyMode != GCLatencyMode.NoGCRegion)
            return;
        try
        {
            GC.EndNoGCRegion();
        }
        catch (InvalidOperationException)
        {
            // It was full, and another thread has ended it meanwhile.
        }
    }
}
