using System.Text.Json;

namespace Vellaro.Server.Battle;

/// What a board has beside plain pieces: a special element, or a rule of its own. New players get plain boards; later each battle
/// brings something.
internal sealed record BattleBoard(string Element, string Modes, int Colours)
{
    private const int PlainBattles = 2;
    private const int FirstElement = 501;
    private const int Monsters = 503;
    private const int Butterflies = 513;

    /// Ends what multiplied a side's points with its turn.
    private const int PerTurn = 441;

    private static readonly BattleBoard Plain = new("", "", BattleRules.Colours);

    /// How often each kind comes, in 10000 chances for every one that could still come, and the least and the most at a time.
    private static readonly (int Id, int Ratio, int Least, int Most)[] Kinds =
    [
        (501, 800, 2, 4), (502, 500, 2, 4), (Monsters, 0, 0, 2), (504, 0, 0, 2), (505, 900, 2, 4), (506, 900, 0, 4), (507, 0, 0, 4),
        (508, 0, 0, 3), (509, 0, 0, 1), (510, 600, 2, 4), (511, 0, 0, 2), (512, 200, 0, 2), (Butterflies, 400, 1, 2),
        (401, 0, 0, 0), (402, 0, 0, 0), (406, 0, 0, 0), (408, 0, 0, 0), (409, 0, 0, 0), (411, 0, 0, 0), (421, 0, 0, 0), (424, 0, 0, 0),
        (426, 400, 2, 4), (428, 0, 0, 0), (437, 0, 0, 0), (443, 300, 0, 3),
    ];

    public static int KindCount => Kinds.Length;

    /// `battles`: those that the less experienced side has behind it.
    public static BattleBoard Of(int seed, int battles)
    {
        if (battles < PlainBattles)
            return Plain;
        var (id, ratio, min, max) = Kinds[seed % Kinds.Length];
        var kind = new { id, ratio, max, min };
        return id < FirstElement ? Plain with { Modes = Write(new[] { kind }) } : new BattleBoard(
            Write(kind),
            id == Butterflies ? Write(new[] { new { id = PerTurn } }) : "",
            id == Monsters ? BattleRules.Colours + 1 : BattleRules.Colours);
    }

    private static string Write<T>(T value) => JsonSerializer.Serialize(value);
}
