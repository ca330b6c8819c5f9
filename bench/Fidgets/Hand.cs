using Pointer = Orrin.Pointer;

namespace Vellaro.Bench;

/// <summary>What a restless hand does with the pointer: its position in each of the next steps, and whether it is down.</summary>
internal sealed class Hand(Random random)
{
    private const int LongestPress = 4, LongestGap = 8, LongestDrag = 16;

    /// <summary>`held`: the number of steps that each press lasts, if it matters.</summary>
    public IEnumerable<(Vector2 At, bool IsDown)> Press(Vector2 at, int times = 1, int held = 0)
    {
        for (; times > 0; times--)
        {
            for (var i = held > 0 ? held : random.Next(1, LongestPress + 1); i > 0; i--)
                yield return (at, true);
            for (var i = random.Next(1, LongestGap + 1); i > 0; i--)
                yield return (at, false);
        }
    }

    public IEnumerable<(Vector2 At, bool IsDown)> Drag(Vector2 from, Vector2 to)
    {
        var steps = random.Next(2, LongestDrag + 1);
        for (var i = 0; i <= steps; i++)
            yield return (Vector2.Lerp(from, to, i / (float)steps), true);
        yield return (to, false);
    }

    public static IEnumerable<(Vector2 At, bool IsDown)> Rest(int steps)
    {
        for (; steps > 0; steps--)
            yield return (Pointer.Position, false);
    }
}
