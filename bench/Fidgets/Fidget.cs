using Vellaro.Match3;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Utilities;
using Pointer = Orrin.Pointer;

namespace Vellaro.Bench;

/// The hand of a battle's player who can't sit still. It knows only screen and keys, and never presses what gives up.
internal sealed class Fidget(Random random)
{
    private const string GivesUp = "leave";

    private IEnumerator<int>? _hand;

    /// Called before each step of the game.
    public void Act()
    {
        Keys.Feed([]);
        _hand ??= Live();
        _hand.MoveNext();
    }

    private static Match3Controller Battle => Match3Controller.Instance!;

    /// Each value returned is a step of the game.
    private IEnumerator<int> Live()
    {
        while (true)
        {
            foreach (var step in Draw())
                yield return step;
            var rest = random.Next(10) switch { < 5 => random.Next(8), < 9 => random.Next(8, 60), _ => random.Next(60, 400) };
            for (; rest > 0; rest--)
            {
                Pointer.Feed(Pointer.Position, false);
                yield return 0;
            }
        }
    }

    private IEnumerable<int> Draw() => random.Next(100) switch
    {
        < 35 => Move(),
        < 45 => Drag(AnyCell(), AnyCell()),
        < 60 => Press(AnyCell(), random.Next(1, 4)),
        < 65 => Press(AnyCell(), 1, random.Next(20, 80)),
        < 90 => Press(AnyButton(), random.Next(5) == 0 ? 2 : 1),
        < 95 => Press(AnyButton(), 1, random.Next(20, 80)),
        _ => Escape(),
    };

    /// A move that counts, so that the battle goes on.
    private IEnumerable<int> Move()
    {
        var swaps = DetectUtil.DetectPossibleSwaps();
        if (swaps.Count == 0)
            return Press(AnyCell(), 1);
        var swap = swaps[random.Next(swaps.Count)];
        return Drag(On(swap.MovedCell!), On(swap.NativeCell!));
    }

    private IEnumerable<int> Drag(Vector2 from, Vector2 to)
    {
        var steps = random.Next(2, 8);
        for (var i = 0; i <= steps; i++)
        {
            Pointer.Feed(Vector2.Lerp(from, to, i / (float)steps), true);
            yield return 0;
        }
        Pointer.Feed(to, false);
        yield return 0;
    }

    private IEnumerable<int> Press(Vector2 at, int times, int held = 2)
    {
        for (; times > 0; times--)
        {
            for (var i = 0; i < held; i++)
            {
                Pointer.Feed(at, true);
                yield return 0;
            }
            for (var i = random.Next(1, 6); i > 0; i--)
            {
                Pointer.Feed(at, false);
                yield return 0;
            }
        }
    }

    private IEnumerable<int> Escape()
    {
        Keys.Feed([Key.Back]);
        yield return 0;
    }

    private Vector2 AnyCell() => Battle.LevelPresenter.GridPresenter.ExistingCells is { Count: > 0 } cells ? On(cells[random.Next(cells.Count)]) : Vector2.Zero;

    /// Perks and skills are what it likes best.
    private Vector2 AnyButton()
    {
        var hud = Battle.UIBattlePresenter!;
        var own = Battle.PerksPresenter!.UserPerks.Where(p => p.Btn.Alive()).Select(p => p.GetPos()).Append(hud.UserView.GetSkillBtnPos()).ToArray();
        if (random.Next(4) > 0)
            return View.WorldToScreen(own[random.Next(own.Length)]);
        var all = hud.Object.GetComponentsInChildren<Button>().Where(b => b.Object.Name != GivesUp).ToArray();
        return View.WorldToScreen(all[random.Next(all.Length)].Transform.Position);
    }

    private static Vector2 On(CellView cell) => Camera.Main!.WorldToScreen(cell.Position);
}
