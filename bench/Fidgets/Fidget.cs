using Vellaro.Match3;
using Vellaro.Match3.Utilities;
using Vellaro.Match3.Views;
using Pointer = Orrin.Pointer;

namespace Vellaro.Bench;

/// <summary>The hand of a player who can't sit still during a battle. It sees only the screen, and never presses what gives up.</summary>
internal sealed class Fidget(Random random)
{
    private const string GivesUp = "leave";

    private readonly Hand _hand = new(random);
    private IEnumerator<(Vector2 At, bool IsDown)>? _steps;

    /// <summary>Called before each step of the game.</summary>
    public void Act()
    {
        Keys.Feed([]);
        _steps ??= Live().GetEnumerator();
        _steps.MoveNext();
        Pointer.Feed(_steps.Current.At, _steps.Current.IsDown);
    }

    private static Match3Controller Battle => Match3Controller.Instance!;

    private IEnumerable<(Vector2 At, bool IsDown)> Live()
    {
        while (true)
        {
            foreach (var step in Draw())
                yield return step;
            foreach (var step in Hand.Rest(random.Next(10) switch { < 5 => random.Next(8), < 9 => random.Next(8, 60), _ => random.Next(60, 400) }))
                yield return step;
        }
    }

    private IEnumerable<(Vector2 At, bool IsDown)> Draw()
    {
        var windows = Battle.UIBattlePresenter!.Object.GetComponentInChildren<UISystemBtnView>(true)!;
        // Behind the window there may be a button that gives up.
        if (windows.HasWindow)
            return random.Next(2) == 0 ? Escape() : _hand.Press(View.WorldToScreen(windows._cancelBtn!.Transform.Position));
        return random.Next(100) switch
        {
            < 35 => Move(),
            < 45 => _hand.Drag(AnyCell(), AnyCell()),
            < 60 => _hand.Press(AnyCell(), random.Next(1, 4)),
            < 63 => _hand.Press(AnyCell(), 1, random.Next(20, 80)),
            < 82 => _hand.Press(AnyButton(), random.Next(5) == 0 ? 2 : 1),
            < 85 => _hand.Press(AnyButton(), 1, random.Next(20, 80)),
            < 97 => Flurry(),
            _ => Escape(),
        };
    }

    /// <summary>A move that counts, so that the battle goes on.</summary>
    private IEnumerable<(Vector2 At, bool IsDown)> Move()
    {
        var swaps = DetectUtil.DetectPossibleSwaps();
        if (swaps.Count == 0)
            return _hand.Press(AnyCell());
        var swap = swaps[random.Next(swaps.Count)];
        return _hand.Drag(On(swap.MovedCell!), On(swap.NativeCell!));
    }

    /// <summary>Two powers in a row, then a move, whatever the first one is still doing.</summary>
    private IEnumerable<(Vector2 At, bool IsDown)> Flurry()
    {
        for (var i = 0; i < 3; i++)
        {
            foreach (var step in i < 2 ? _hand.Press(Power()) : Move())
                yield return step;
            foreach (var step in Hand.Rest(random.Next(40)))
                yield return step;
        }
    }

    private static IEnumerable<(Vector2 At, bool IsDown)> Escape()
    {
        Keys.Feed([Key.Back]);
        return Hand.Rest(1);
    }

    private Vector2 AnyCell() => Battle.LevelPresenter.GridPresenter.ExistingCells is { Count: > 0 } cells ? On(cells[random.Next(cells.Count)]) : Vector2.Zero;

    /// <summary>Mostly perks and skills.</summary>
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
