using Orrin.Lua;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Utilities;
using ZEPHEngine.Lua;

namespace Vellaro.Bench;

/// <summary>A whole battle with skills in which the computer plays both sides, equally well. The first card moves first.</summary>
internal sealed class Duel
{
    private const int Skill = 6;
    private const double LongestBattle = 900, LastPoints = 2;

    private LuaTable? _sides;

    private Duel()
    {
    }

    /// <summary>The first card's side, then the other one.</summary>
    public int[] Scores { get; } = new int[2];
    public int[] Skills { get; } = new int[2];

    /// <summary>What went wrong; empty when the battle ended without a fault.</summary>
    public string Fault { get; private set; } = "";
    public bool IsOver { get; private set; }

    /// <summary>With `trial`, such as "move=80 energy=6", the side that it names values swaps in that way.</summary>
    public static Duel Play((int Id, int Energy) first, (int Id, int Energy) other, int seed, int strength, string cast = "", string trial = "")
    {
        var duel = new Duel();
        // From the start: otherwise the first turn would wait for a player.
        BattleRecord.Source = duel.Next;
        using (new ShownBattle(seed, $"net=1 perks=0 rounds=5 strength={strength} card={first.Id} energy={first.Energy} rivalCard={other.Id} rivalEnergy={other.Energy} {cast}"))
            try
            {
                duel.Play(trial);
            }
            finally
            {
                BattleRecord.Source = null;
            }
        return duel;
    }

    private void Play(string trial)
    {
        var script = File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "Duels", "BothSides.lua"));
        _sides = (LuaTable)LuaEnvManager.GetInstance()!.Env!.DoString(script)[0]!;
        _sides.CallStaticAction("Try", trial);
        Log.Received += Hear;
        IsOver = GameLoop.StepUntil(() => ShownBattle.State is "BattleEndState" or "SurrenderEndState", LongestBattle);
        if (!IsOver)
            Fault += $"stands still in {ShownBattle.State}\n{BoardCare.Describe(ShownBattle.Controller.LevelPresenter)}\n";
        GameLoop.Steps(Time.ToSteps(LastPoints));
        Log.Received -= Hear;
        (Scores[0], Scores[1]) = (BattleInfo.UserInfo!.Score, BattleInfo.OpInfo!.Score);
    }

    private BattleOperation? Next(string side)
    {
        if (_sides?.CallStaticFunc<string>("Next") is not { Length: > 0 } text)
            return null;
        var numbers = Array.ConvertAll(text.Split(' '), int.Parse);
        Skills[side == BattleInfo.UserInfo!.UserId ? 0 : 1] += numbers[0] == Skill ? 1 : 0;
        return new BattleOperation { Sender = side, Code = numbers[0], A = numbers[1], B = numbers[2], C = numbers[3], D = numbers[4] };
    }

    private void Hear(string text, string stack, LogKind kind)
    {
        if (kind is LogKind.Error or LogKind.Exception)
            Fault += (stack.Length > 0 ? stack : text) + "\n";
    }
}
