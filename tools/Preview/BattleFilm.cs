using SkiaSharp;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Utilities;
using ZEPHEngine.Lua;

namespace Vellaro.Preview;

/// <summary>A practice battle that plays itself. With a skill or a perk it is shown twice: as its player and as the rival see it.</summary>
internal static class BattleFilm
{
    private const string Own = "practice", Rival = "computer";
    private const int StepsBetween = 20;
    /// <summary>By then the turn has begun, and its clock is running.</summary>
    private const double ThinkSeconds = 0.2;

    public static IEnumerable<SKBitmap> Take(Options options, GameWindow window) =>
        options.Skill != 0 ? TakeSkill(options, window)
        : options.Perk != 0 ? TakePerk(options, window)
        : Take(options, window, "", () => { });

    private static IEnumerable<SKBitmap> TakeSkill(Options options, GameWindow window)
    {
        foreach (var isOwn in new[] { true, false })
            foreach (var picture in Take(options, window, $"perks=0 strength=20 {(isOwn ? $"card={options.Skill}" : $"leader=rival rivalCard={options.Skill}")}", () =>
            {
                var side = isOwn ? BattleInfo.UserInfo! : BattleInfo.OpInfo!;
                side.Energy = side.MaxEnergy;
                ShownBattle.Controller.LevelPresenter.Card(side.UserId!);
            }))
                yield return picture;
    }

    /// <summary>The rival repeats what the player did.</summary>
    private static IEnumerable<SKBitmap> TakePerk(Options options, GameWindow window)
    {
        BattleRecord record = null!;
        foreach (var picture in Take(options, window, $"net=1 perks={options.Perk} rivalPerks=0", () =>
        {
            record = BattleRecord.Current;
            ShownBattle.Controller.PerksPresenter!.UserPerks.Single().Btn!.Click();
        }))
            yield return picture;
        foreach (var operation in record.Operations)
            operation.Sender = operation.Sender == Own ? Rival : Own;
        foreach (var picture in Take(options, window, $"net=1 leader=rival perks=0 rivalPerks={options.Perk} card=106 rivalCard=110", () => BattleRecord.Replay(record)))
            yield return picture;
        BattleRecord.Source = null;
    }

    private static IEnumerable<SKBitmap> Take(Options options, GameWindow window, string cast, Action begin)
    {
        using (new ShownBattle(options.Seed, $"{cast} {options.Battle}"))
        {
            GameLoop.Steps(Time.ToSteps(ThinkSeconds));
            begin();
            Stills.RunLua(options, ShownBattle.Controller, null);
            foreach (var picture in Stills.Film(options, window, Choose(options.Seed)))
                yield return picture;
        }
    }

    /// <summary>Makes the choices of skills and perks that wait for a cell or a swap.</summary>
    private static Action Choose(int seed)
    {
        var (random, steps) = (new Random(seed), 0);
        var autopilot = LuaEnvManager.GetInstance()!.RequireAndGetLocalTable("Game/Battle/Autopilot")!;
        Func<double> roll = random.NextDouble;
        return () =>
        {
            if (++steps % StepsBetween == 0)
                autopilot.CallStaticAction("Act", roll);
        };
    }
}
