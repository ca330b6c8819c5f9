using System.Runtime;

namespace Orrin;

/// Decides when the runtime collects garbage. That stops the game for some milliseconds, so it is done while a picture
/// covers everything.
public static class Garbage
{
    /// A battle uses a tenth of this.
    private const long Room = 128L << 20;

    public static void CollectUnseen()
    {
        EndRoom();
        // New objects are promoted twice, so that the next collection skips them.
        GC.Collect(0);
        GC.Collect();
    }

    /// Also puts off the next collection until more memory is used than a battle needs. Not for the lobby: players may stay
    /// there for any length of time, and would notice the collection that follows.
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
            // The memory was used up, and another thread has already ended the region.
        }
    }
}
