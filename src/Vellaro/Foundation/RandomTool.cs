namespace Vellaro.Match3;

/// The generator that both devices of a battle share: seeded alike and asked in the same order, it gives the same numbers.
/// Whatever touches the board draws here and nowhere else; looks use `Orrin.Looks`.
public static class RandomTool
{
    private const uint a = 48271;
    private const uint m = int.MaxValue;

    private static ulong _seed = 1;

    /// Kept for scripts; the generator leaves it alone.
    public static int count;

    public static void SetSeed(ulong seed)
    {
        if (seed > m)
            seed %= m;
        if (seed == 0)
            seed = 123;
        Log.Info($"设置战斗随机种子:{seed}");
        _seed = seed;
    }

    public static uint GetSeed() => (uint)_seed;

    public static int Next()
    {
        _seed = (uint)(_seed * a % m);
        return (int)_seed;
    }

    /// Below `max`; 0 asks for the raw number.
    public static int Next(int max)
    {
        var next = Next();
        return max switch
        {
            0 => next,
            -1 => 0,
            _ => next % max,
        };
    }

    /// From the smaller bound up to, and without, the larger. Equal bounds are answered without a draw.
    public static int Range(int min, int max)
    {
        if (min == max)
            return min;
        var low = Math.Min(min, max);
        return unchecked(low + Next() % (Math.Max(min, max) - low));
    }

    public static int Range(uint min, uint max)
    {
        if (min == max)
            return (int)min;
        var low = Math.Min(min, max);
        return (int)unchecked(low + (uint)((uint)Next() % (ulong)(Math.Max(min, max) - low)));
    }

    public static int RangeInclusive(int min, int max) => Range(min, unchecked(max + 1));
}
