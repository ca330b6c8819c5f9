namespace Vellaro.Server.Battle;

/// How every battle is played, as long as no rule of the day says otherwise.
internal static class BattleRules
{
    public const int Rounds = 5;
    public const int Moves = 2;
    public const int Colours = 5;
    public const int SecondsPerTurn = 30;

    /// Whoever is away for longer has given up.
    public static readonly TimeSpan LongestAbsence = TimeSpan.FromSeconds(45);

    /// Whoever comes back later than this no longer hears how the battle ended.
    public static readonly TimeSpan LongestMemory = TimeSpan.FromMinutes(10);

    /// A side that hears nothing for so long after a turn's time is not waited for.
    public static readonly TimeSpan LongestSilence = TimeSpan.FromSeconds(60);

    /// One side's word counts when the other, in the last turn, is silent for longer than that turn can last.
    public static readonly TimeSpan LongestReport = TimeSpan.FromSeconds(SecondsPerTurn + 10);

    /// With nobody to play against, the computer steps in.
    public static readonly TimeSpan LongestSearch = TimeSpan.FromSeconds(8);

    /// While a friend may come: one who has agreed on a battle and chooses a character, or one in the lobby about to press the button.
    public static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(60);

    /// No battle takes longer.
    public static readonly TimeSpan LongestBattle = TimeSpan.FromMinutes(30);

    private const int HighestScore = 20_000;

    public static int Score(int told) => Math.Clamp(told, 0, HighestScore);
}
