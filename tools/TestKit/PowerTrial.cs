using System.Reflection;
using Vellaro.Match3;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Managers;
using Vellaro.Match3.Tools;
using Vellaro.Match3.Utilities;
using Vellaro.Match3.Views;
using ZEPHEngine.Lua;

namespace Vellaro.TestKit;

/// <summary>A turn that begins with a skill or a perk, played on one device and seen on the other.</summary>
internal sealed record PowerTrial
{
    private const string Own = "practice", Rival = "computer";
    private const double LongestTurn = 90, LastPictures = 4;
    private const int StepsBetween = 20;

    /// <summary>What is wrong; empty when both devices agree and nothing is left behind.</summary>
    public string Fault { get; private set; } = "";
    public bool IsDesync { get; private set; }
    public bool IsStuck { get; private set; }
    public bool HasLeftovers { get; private set; }

    /// <summary>From the press of its button until the board accepts moves again, including the time for pieces to fall.</summary>
    public double Seconds { get; private set; }

    /// <summary>All skills and perks in the tables that have a template.</summary>
    public static (string Kind, int Id)[] All(ConfigResourceLoader tables) =>
    [
        .. tables.CardConfigs!.Where(c => Assets.Exists($"BattleRoles/Role_{tables.GetWornSkin(c.id, 0)?.prefab_name ?? $"{c.id}"}.prefab")).Select(c => ("card", c.id)),
        .. tables.PropConfigs!.Where(p => Assets.Exists($"BattlePerks/Perks_{p.id}.prefab")).Select(p => ("perks", p.id)),
    ];

    public static PowerTrial Run(string kind, int id, int seed, string rules = "")
    {
        var trial = new PowerTrial();
        try
        {
            trial.Play(kind, id, seed, rules);
        }
        finally
        {
            BattleRecord.Source = null;
        }
        return trial;
    }

    private void Play(string kind, int id, int seed, string rules)
    {
        var other = kind == "card" ? "perks=0" : "card=110";
        BattleRecord record;
        using (new ShownBattle(seed, $"net=1 {kind}={id} {other} rivalPerks=0 {rules}"))
        {
            Play(true, () => Use(kind), Actor(seed));
            record = BattleRecord.Current;
        }
        if (IsStuck)
            return;

        foreach (var operation in record.Operations)
            operation.Sender = operation.Sender == Own ? Rival : Own;
        var kinds = kind == "card" ? $"rivalCard={id} rivalPerks=0 card=106" : $"rivalPerks={id} rivalCard=110 card=106";
        using (new ShownBattle(seed, $"net=1 leader=rival {kinds} perks=0 {rules}"))
        {
            Play(false, () =>
            {
                Fill(kind, BattleInfo.OpInfo!);
                BattleRecord.Replay(record);
            }, () => { });
            var boards = BattleRecord.Current.Hashes;
            if (!IsStuck && !boards.SequenceEqual(record.Hashes))
            {
                IsDesync = true;
                Tell($"the boards part after {boards.Zip(record.Hashes).TakeWhile(b => b.First == b.Second).Count()} of "
                    + $"{record.Hashes.Count} and {boards.Count}");
            }
        }
    }

    private static void Use(string kind)
    {
        var user = BattleInfo.UserInfo!;
        Fill(kind, user);
        if (kind != "card")
        {
            ShownBattle.Controller.PerksPresenter!.UserPerks.Single().Btn!.Click();
            return;
        }
        ShownBattle.Controller.LevelPresenter.Card(user.UserId!);
        if (!IsActing())
            Log.Error($"{ShownBattle.Controller.CardPresenter?.UserRole?.GetType().Name ?? "nobody"} does not begin");
    }

    private static void Fill(string kind, PlayerData side) => side.Energy = kind == "card" ? side.MaxEnergy : 0;

    /// <summary>Makes the turn's choices and moves.</summary>
    private static Action Actor(int seed)
    {
        var random = new Random(seed);
        var scripts = LuaEnvManager.GetInstance()!;
        var autopilot = scripts.RequireAndGetLocalTable("Game/Battle/Autopilot")!;
        Func<double> roll = random.NextDouble;
        return () => autopilot.CallStaticAction("Act", roll);
    }

    private void Play(bool isOwn, Action use, Action act)
    {
        var side = isOwn ? "own side" : "rival's side";
        var (before, begun, gen) = (Left(), Time.Step, BattleInfo.GenInfo!);
        Log.Received += Hear;
        use();
        var (first, turns) = (0L, 1);
        var player = gen.SidePlayer;
        var isOver = GameLoop.StepUntil(() =>
        {
            if (Time.Step % StepsBetween == 0)
                act();
            if (first == 0 && Time.Step > begun + 1 && ShownBattle.State == "CheckInputState" && !IsActing())
                first = Time.Step;
            if (gen.SidePlayer != player)
                (player, turns) = (gen.SidePlayer, turns + 1);
            return turns > 1 && ShownBattle.State == "CheckInputState";
        }, LongestTurn);
        Log.Received -= Hear;
        Seconds = Math.Max(Seconds, (first - begun) / (double)Time.StepsPerSecond);
        if (!isOver)
        {
            IsStuck = true;
            Tell($"on the {side} the turn stays in {ShownBattle.State}\n{BoardCare.Describe(ShownBattle.Controller.LevelPresenter)}");
            return;
        }
        GameLoop.Steps(Time.ToSteps(LastPictures));
        var left = Left().Zip(before).Where(p => p.First.Value > p.Second.Value).Select(p => $"{p.First.Value - p.Second.Value} {p.First.Key}").ToArray();
        if (left.Length == 0)
            return;
        HasLeftovers = true;
        Tell($"on the {side} are left {string.Join(", ", left)}");
    }

    private static bool IsActing() => ShownBattle.Controller is { CardPresenter: { } cards, PerksPresenter: var perks }
        && (cards.UserRole is { IsSkillActivating: true } || cards.OpRole is { IsSkillActivating: true } || perks?.CurPerks is { IsExecuting: true });

    /// <summary>What skills and perks might leave behind.</summary>
    private static Dictionary<string, int> Left()
    {
        var (battle, views) = (ShownBattle.Controller, new List<PowerView?>());
        views.AddRange([battle.CardPresenter?.UserRole, battle.CardPresenter?.OpRole]);
        // The other slots hold perks that are won during the turn.
        views.AddRange(battle.PerksPresenter!.All.Where(p => p.PerksIndex <= 2));
        var pieces = battle.LevelPresenter.ItemPresenter.Items;
        return new Dictionary<string, int>
        {
            ["objects of its own"] = views.OfType<PowerView>().Sum(v => Count(v.Object)),
            ["lights and effects"] = battle.LevelPresenter.FXPresenter!.Transform.Children.Count(t => t.Object.ActiveSelf),
            ["lit pieces"] = pieces.Count(p => p.HasExternal || p.HasExternal2 || p.FXCommonLight.Alive()),
            ["locked cells"] = battle.LevelPresenter.GridPresenter.TotalCells.Count(c => c.LockCount > 0),
            ["pieces without a cell"] = pieces.Count(p => p.Cell?.MatchItem != p),
            // Those of a rule come and go with its pieces.
            ["handlers"] = typeof(SignalBus).GetFields(BindingFlags.Public | BindingFlags.Static)
                .Sum(f => (f.GetValue(null) as Delegate)?.GetInvocationList().Count(h => h.Target is not BaseUnusualElement) ?? 0),
        };
    }

    private static int Count(SceneObject o) => 1 + o.Transform.Children.Sum(child => Count(child.Object));

    private void Hear(string text, string stack, LogKind kind)
    {
        if (kind is LogKind.Error or LogKind.Exception)
            Tell(stack.Length > 0 ? stack : text);
    }

    private void Tell(string fault) => Fault += (Fault == "" ? "" : "\n") + fault;
}
