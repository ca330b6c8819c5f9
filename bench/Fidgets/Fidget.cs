using Vellaro.Match3;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Utilities;
using Vellaro.Match3.Views;
using Pointer = Orrin.Pointer;

namespace Vellaro.Bench;

/// The hand of a player who can't sit still during a battle. It sees only the screen, and never presses what gives up.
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

    private IEnumerable<int> Draw()
    {
        var windows = Battle.UIBattlePresenter!.Object.GetComponentInChildren<UISystemBtnView>(true)!;
        // Behind the window there may be a button that gives up.
        if (windows.HasWindow)
            return random.Next(2) == 0 ? Escape() : Press(View.WorldToScreen(windows._cancelBtn!.Transform.Position), 1);
        return random.Next(100) switch
        {
            < 35 => Move(),
            < 45 => Drag(AnyCell(), AnyCell()),
            < 60 => Press(AnyCell(), random.Next(1, 4)),
            < 63 => Press(AnyCell(), 1, random.Next(20, 80)),
            < 82 => Press(AnyButton(), random.Next(5) == 0 ? 2 : 1),
            < 85 => Press(AnyButton(), 1, random.Next(20, 80)),
            < 97 => Flurry(),
            _ => Escape(),
        };
    }

    /// A move that counts, so that the battle goes on.
    private IEnumerable<int> Move()
    {
        var swaps = DetectUtil.DetectPossibleSwaps();
        if (swaps.Count == 0)
            return Press(AnyCell(), 1);
        var swap = swaps[random.Next(swaps.Count)];
        return Drag(On(swap.MovedCell!), On(swap.NativeCell!));
    }

    /// Two powers in a row, then a move, whatever the first one is still doing.
    private IEnumerable<int> Flurry()
    {
        for (var i = 0; i < 3; i++)
        {
            foreach (var step in i < 2 ? Press(Power(), 1) : Move())
                yield return step;
            for (var rest = random.Next(40); rest > 0; rest--)
            {
                Pointer.Feed(Pointer.Position, false);
                yield return 0;
            }
        }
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

    /// Mostly perks and skills.
    private Vector2 AnyButton()
    {
        if (random.Next(4) > 0)
            return Power();
        var all = Battle.UIBattlePresenter!.Object.GetComponentsInChildren<Button>().Where(b => b.Object.Name != GivesUp).ToArray();
        return View.WorldToScreen(all[random.Next(all.Length)].Transform.Position);
    }

    private Vector2 Power()
    {
        Vector3[] own = [.. Battle.PerksPresenter!.UserPerks.Where(p => p.Btn.Alive()).Select(p => p.GetPos()), Battle.UIBattlePresenter!.UserView.GetSkillBtnPos()];
        return View.WorldToScreen(own[random.Next(own.Length)]);
    }

    private static Vector2 On(CellView cell) => Camera.Main!.WorldToScreen(cell.Position);
}
