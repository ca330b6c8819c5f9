/*
 * Records as flags what a wave has met, and turns them into the seconds it waits. `ChainWave`
 * merges the kinds of each piece and cover, then passes the sum to `WaveTimes.Of` with the delay
 * so far.
 */
namespace Vellaro.Match3.Utilities;

/// <summary>What a wave of a chain reaction has met. This decides how long the wave waits for the effects.</summary>
[Flags]
internal enum WaveKinds
{
    /// <summary>
    /// Used for pieces that add no wait by kind. It must not go into the tables below, because
    /// `HasFlag` is true for zero with any value.
    /// </summary>
    None = 0,
    /// <summary>
    /// Each kind needs a bit of its own so that they can be combined: `Bomb` and `Cross` together
    /// are 1 + 8 = 9.
    /// </summary>
    Bomb = 1,
    Rocket = 1 << 1,
    Lightning = 1 << 2,
    Cross = 1 << 3,
    Monster = 1 << 4,
    Arrow = 1 << 5,
    Skull = 1 << 6,
    Mushroom = 1 << 7,
    MusicalNote = 1 << 8,
    Diamond = 1 << 9,
    Bat = 1 << 10,
    Rainbow = 1 << 11,
    Sonic = 1 << 12,
    CatPaw = 1 << 13,
    Dust = 1 << 14,
    Shield = 1 << 15,
}

internal static class WaveTimes
{
    /// <summary>Minimum waits. Every kind that was met counts.</summary>
    private static readonly (WaveKinds Kind, Func<BattleDatas, float> Seconds)[] All =
    [
        (WaveKinds.Rainbow, c => c.CheckRainbowDelay),
        (WaveKinds.Monster, c => c.CheckSpecialMonsterDelay),
        (WaveKinds.Sonic, c => c.CheckSpecialSonicDelay),
        (WaveKinds.CatPaw, c => c.CheckSpecialCatPawDelay),
        (WaveKinds.Dust, c => c.CheckSpecialDustDelay),
        (WaveKinds.Shield, c => c.CheckSpecialShieldDelay),
    ];

    /// <summary>Only the first kind in this list that was met counts.</summary>
    private static readonly (WaveKinds Kind, Func<BattleDatas, float> Seconds)[] First =
    [
        (WaveKinds.Mushroom, c => c.CheckSpecialCupidHeartDelay),
        (WaveKinds.Lightning, c => c.CheckSpecialLightningDelay),
        (WaveKinds.Bomb, c => c.CheckSpecialBombDelay),
        (WaveKinds.Rocket, c => c.CheckSpecialRocketDelay),
        (WaveKinds.MusicalNote, c => c.CheckSpecialMusicalNoteDelay),
        (WaveKinds.Diamond, c => c.CheckSpecialDiamondDelay),
        (WaveKinds.Bat, _ => 0f),
        (WaveKinds.Cross, c => c.CheckSpecialCrossDelay),
    ];

    /// <summary>
    /// Waits aren't added up; the longest one wins. With a delay of 0.3 and minimums of 0.5 and 0.9
    /// the result is 0.9.
    /// </summary>
    public static float Of(WaveKinds kinds, float delay, BattleDatas config)
    {
        // A skull is looked at only if there was no arrow.
        if (kinds.HasFlag(WaveKinds.Arrow))
            delay = Math.Max(delay, config.CheckArrowUnitDelay);
        else if (kinds.HasFlag(WaveKinds.Skull))
            delay = Math.Max(delay, config.CheckSpecialSkullDelay);
        foreach (var (kind, seconds) in All)
            if (kinds.HasFlag(kind))
                delay = Math.Max(delay, seconds(config));
        // The order of the table decides: for a bomb and a rocket only the bomb's wait is used. If
        // nothing matches, the result is a default tuple whose `Seconds` is null, and the delay
        // stays as it is.
        var first = Array.Find(First, f => kinds.HasFlag(f.Kind));
        // A bat has no minimum of its own, so a wave that would otherwise not wait at all gets one
        // second.
        if (first.Kind == WaveKinds.Bat && delay == 0f)
            return 1f;
        return first.Seconds == null ? delay : Math.Max(delay, first.Seconds(config));
    }
}
