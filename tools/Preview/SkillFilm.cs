using SkiaSharp;
using Vellaro.Battles;
using Vellaro.Match3.Datas;
using ZEPHEngine.Lua;

namespace Vellaro.Preview;

/// A character's skill in a practice battle: first as its player sees it, then as the rival does.
internal static class SkillFilm
{
    private const int StepsBetween = 20;
    /// The turn has begun, and its clock runs.
    private const double ThinkSeconds = 0.2;

    public static IEnumerable<SKBitmap> Take(int card, Options options, GameWindow window)
    {
        foreach (var isOwn in new[] { true, false })
            using (new ShownBattle(options.Seed, $"perks=0 strength=20 {(isOwn ? $"card={card}" : $"leader=rival rivalCard={card}")}"))
            {
                GameLoop.Steps(Time.ToSteps(ThinkSeconds));
                var side = isOwn ? BattleInfo.UserInfo! : BattleInfo.OpInfo!;
                side.Energy = side.MaxEnergy;
                ShownBattle.Controller.LevelPresenter.Card(side.UserId!);
                foreach (var picture in Stills.Film(options, window, Choose(options.Seed)))
                    yield return picture;
            }
    }

    /// Some wait for a cell or a swap.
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
