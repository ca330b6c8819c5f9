using Vellaro.Match3.Utilities;

namespace Vellaro.TestKit;

/// <summary>A number of random legal moves on one device, or a record's moves on the other.</summary>
internal sealed class PlayedBattle
{
    private const double LongestMove = 60;

    private PlayedBattle(BattleRecord record) => Record = record;

    /// <summary>The operations played and a hash for each settled board.</summary>
    public BattleRecord Record { get; }

    /// <summary>What the board looked like when it got stuck; empty when all moves could be made.</summary>
    public string Stuck { get; private init; } = "";
    public long Steps { get; private init; }
    public double Seconds { get; private init; }

    public static PlayedBattle Play(uint seed, bool leads, int moves, BattleRecord? recorded = null, string? level = null,
        BoardRules? rules = null)
    {
        using var battle = new HeadlessBattle(seed, leads, level: level, rules: rules);
        var random = new Random((int)seed);
        var (played, isOver) = (0, false);
        if (recorded != null)
            BattleRecord.Replay(recorded);
        var recordedMoves = BattleRecord.Source;
        BattleRecord.Source = side =>
        {
            if (isOver = played == moves)
                return null;
            played++;
            return recordedMoves != null ? recordedMoves(side) : DrawMove(side, random);
        };

        var (begun, firstStep) = (Time.Provider.GetTimestamp(), Time.Step);
        var goesOn = true;
        while (!isOver && goesOn)
        {
            var before = played;
            goesOn = GameLoop.StepUntil(() => played > before || isOver, LongestMove);
        }
        var isWhole = goesOn && battle.Level.GridPresenter.ExistingCells.TrueForAll(c => c.MatchItem != null);
        return new PlayedBattle(BattleRecord.Current)
        {
            Steps = Time.Step - firstStep,
            Seconds = Time.Provider.GetElapsedTime(begun).TotalSeconds,
            Stuck = isWhole ? "" : $"seed {seed}, move {played}, {battle.State}\n{BoardCare.Describe(battle.Level)}",
        };
    }

    private static BattleOperation DrawMove(string side, Random random)
    {
        var swaps = DetectUtil.DetectPossibleSwaps();
        var swap = swaps[random.Next(swaps.Count)];
        BattleRecord.Note(side, BattleOperation.Move, swap.MovedCell!.X, swap.MovedCell.Y, swap.NativeCell!.X, swap.NativeCell.Y);
        return BattleRecord.Current.Operations[^1];
    }
}
