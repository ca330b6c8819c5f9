namespace Vellaro.Server.Battle;

/// The outcome of a battle between two players: one of them left, gave up or kept the other waiting, or else the board's scores
/// decide. The side that moved first is at 0.
internal sealed record Verdict(int? Loser, Finding Board);
