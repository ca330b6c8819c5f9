using System.Collections;

namespace Vellaro.Match3.Tools;

/// <summary>Monsters that fly in from beside the board before a side can move, and replace plain pieces.</summary>
public class UnusualMonster : BaseUnusualElement
{
    private int _flying;

    public override void Init()
    {
        base.Init();
        SignalBus.OnPreStart = OnPreStart;
        SignalBus.OnRegenerateMonster = OnPreStart;
        UnusualType = UnusualType.Monster;
    }

    public override void Release()
    {
        base.Release();
        SignalBus.OnRegenerateMonster = null;
        _flying = 0;
    }

    /// <summary>The battle continues once the last monster has landed.</summary>
    public void OnPreStart()
    {
        var missing = UnusualData.max - FindItemCount(ItemType.Monster);
        if (missing > 0)
            foreach (var item in GetRandomItems(ItemPresenter.Items.FindAll(IsPrey), missing))
                ShowMonster(item.Cell!);
        if (_flying == 0)
            Continue();
    }

    public void ShowMonster(CellView cell)
    {
        var to = cell.Position;
        var from = to with { X = StartX(to.X), Z = 0f };
        if (cell.MatchItem is not { } prey
            || BattleResourceLoader.Instance.CreateItem(ItemType.Monster, ColorType.Color6, from, Vector3.Zero, ItemPresenter.Transform)
                is not { } monster)
            return;
        _flying++;
        Routines.Start(IEFly(monster, cell, prey), CellPresenter.Object);
    }

    private static bool IsPrey(ItemView item) => item is { Cell: not null, ItemType: ItemType.NormalColor, ColorType: ColorType.Color6 };

    private IEnumerator IEFly(SceneObject monster, CellView cell, ItemView prey)
    {
        prey.PlayAnim("Disappear");
        var to = cell.Position;
        var top = GridPresenter[0, 0]!.Position.Y + 1f;
        yield return monster.Transform.PathTo([new((monster.Transform.Position.X + to.X) / 2f, top, 0f), to], 1);
        yield return Wait.Seconds(0.3f);
        // The other device may be faster or slower to continue, so the old piece must not be found from now on.
        prey.Cell = null;
        prey.RemoveItemFromList();
        TansyTools.Instance.DOLateExec(0.55f, prey.RemoveItem);
        ItemPresenter.AwakeItemView(monster, ItemType.Monster).Init(cell, ItemType.Monster, ColorType.Color6, Direction.None);
        if (--_flying == 0)
            Continue();
    }

    /// <summary>Starts on the far side, so that the monster flies past the middle of the board.</summary>
    private float StartX(float x) => x > GridPresenter.Width / 2
        ? GridPresenter[0, 0]!.Position.X - 3f
        : GridPresenter[GridPresenter.Width - 1, 0]!.Position.X + 3f;

    private static void Continue()
    {
        SignalBus.OnContinueTime?.Invoke();
        Match3Controller.Instance?.SendEvent("CheckInput");
    }
}
