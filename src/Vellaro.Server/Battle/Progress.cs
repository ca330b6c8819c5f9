namespace Vellaro.Server.Battle;

/// How far a battle between two players has come. When a side is ready for a turn, it reports that, along with the points of
/// both sides together. Side 0 moves first.
internal sealed class Progress(int rounds, int moves)
{
    /// The last turn that each side was ready for, counting from 1, and the points it reported.
    private readonly int[] _turns = [0, 0], _points = [0, 0];

    /// The last turn for which both reported the same points.
    private int _agreed;

    /// What the moving side has done in the current turn.
    private int _movesMade;
    private bool _isTimeUp;

    /// The battle can have a result only now.
    public bool IsLastTurn => _turns.Min() == rounds * 2;

    /// The scores at the beginning of the last turn for which both reported the same points.
    public int[] Scores { get; } = [0, 0];

    /// The side whose turn it is on both boards.
    private int Mover => MoverOf(Math.Max(1, _turns.Min()));

    /// A side can't be ready for a turn before both were ready for the previous one.
    public void Reach(int side, int round, int half, int points)
    {
        var (turn, other) = (_turns[side] + 1, 1 - side);
        if (turn > rounds * 2 || (round, half) != ((turn + 1) / 2, 2 - turn % 2) || _turns[other] < turn - 1)
            return;
        (_turns[side], _points[side]) = (turn, points);
        if (_turns[other] < turn)
            return;
        (_movesMade, _isTimeUp) = (0, false);
        if (_agreed < turn - 1 || _points[other] != points || points < Scores.Sum())
            return;
        // Only the side that moves scores.
        Scores[MoverOf(turn - 1)] += points - Scores.Sum();
        _agreed = turn;
    }

    public void Move(int side) => _movesMade += side == Mover ? 1 : 0;

    public void RunOutOfTime(int side) => _isTimeUp |= side == Mover;

    /// The side that keeps the other waiting; null if only the board could show that.
    public int? FindDebtor() =>
        // The moving side reports first only if it has finished its turn, or claims to have.
        _turns[Mover] <= _turns[1 - Mover] || _movesMade < moves && !_isTimeUp ? Mover : _isTimeUp ? 1 - Mover : null;

    /// Whether the last turn can have led to these scores.
    public bool Allows(int[] scores)
    {
        var gains = scores.Zip(Scores, (after, before) => after - before).ToArray();
        return _agreed == rounds * 2 && gains[1 - Mover] == 0 && gains[Mover] is >= 0 and <= BattleRules.MostInATurn;
    }

    private static int MoverOf(int turn) => (turn + 1) % 2;
}
