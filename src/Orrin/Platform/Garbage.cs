using System.Runtime;

namespace Orrin;

/// Decides when the runtime collects garbage. That stops the game for some milliseconds, so it is done while a picture
/// covers everything.
public static class Garbage
{
    /// Three times what a battle uses. Large objects have room of their own: if their share isn't named, the runtime reserves
    /// the whole amount twice.
    private const long Room = 48L << 20, RoomForLargeObjects = 8L << 20;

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
            GC.TryStartNoGCRegion(Room, RoomForLargeObjects);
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
