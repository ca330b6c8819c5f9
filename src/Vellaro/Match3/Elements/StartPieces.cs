/*
 * Turns some of the pieces waiting above the board into arrows, diamonds, butterflies or crowns.
 * For the first three, the shared handler runs on OnStartCellsCreated: DrawMissing says how many
 * are due, IsFit filters the waiting pieces, and random picks are swapped in their queues through
 * WaitingPieces. Crowns follow the same path from OnPreItemDrop, with a filter of their own. Init
 * subscribes and Release unsubscribes, so the two must stay paired, or a handler would run twice
 * for one fill.
 */
namespace Vellaro.Match3.Tools;

/// <summary>Keeps the number of special pieces within its limits by converting some of the pieces waiting above the board.</summary>
public abstract class StartPieceElement(UnusualType unusualType, ItemType itemType) : BaseUnusualElement
{
    public override void Init()
    {
        UnusualType = unusualType;
        SignalBus.OnStartCellsCreated += OnStartCellsCreated;
        base.Init();
    }

    public override void Release()
    {
        base.Release();
        SignalBus.OnStartCellsCreated -= OnStartCellsCreated;
    }

    public void OnStartCellsCreated(List<CellView> startCells)
    {
        var count = DrawMissing(FindItemCount(itemType));
        if (count < 1)
            return;
        // Replace writes to the index that Find recorded. A swap keeps the queue's length, so the
        // indexes of the remaining picks stay valid. The try sits inside the loop so that one
        // failed piece doesn't stop the others.
        foreach (var old in GetRandomItems(WaitingPieces.Find(startCells, IsFit), count))
            try
            {
                // Drawn before the piece is made, so a failed creation has still used its draw.
                var direction = DrawDirection();
                WaitingPieces.Replace(old, ItemPresenter.CreateStartColorItem(old.CellView, itemType, old.ItemView.ColorType, direction));
            }
            catch (Exception e)
            {
                VLDebug.LogError($"A piece above the board could not become a {itemType}: {e}");
            }
    }

    /// <summary>
    /// Other special types pass as long as they have no cover and a definite colour, which the new
    /// piece takes over.
    /// </summary>
    protected virtual bool IsFit(ItemView item) =>
        item.Cover == null && item.ColorType is not (ColorType.Any or ColorType.Color12) && item.ItemType != itemType;

    protected virtual Direction DrawDirection() => Direction.None;
}

public class UnusualArrow() : StartPieceElement(UnusualType.Arrow, ItemType.Arrow)
{
    private readonly List<Direction> _preDirection = [Direction.Left, Direction.Right, Direction.Up, Direction.Down];

    protected override Direction DrawDirection() => GetRandomItem(_preDirection);
}

/// <summary>Pieces of the two sides' colours never become diamonds.</summary>
public class UnusualDiamond() : StartPieceElement(UnusualType.Diamond, ItemType.Diamond)
{
    /// <summary>
    /// Both ends count: Color3 and Color6 pass, Color2 doesn't.
    /// </summary>
    protected override bool IsFit(ItemView item) => base.IsFit(item) && item.ColorType is >= ColorType.Color3 and <= ColorType.Color6;
}

/// <summary>While its slot is set, butterflies fly off one after another.</summary>
public class UnusualButterfly() : StartPieceElement(UnusualType.Butterfly, ItemType.Butterfly)
{
    public override void Init()
    {
        base.Init();
        // The slot is assigned, not added to, so it holds one handler at a time.
        SignalBus.OnModeButterflyEffect = OnModeButterflyEffect;
    }

    public override void Release()
    {
        base.Release();
        SignalBus.OnModeButterflyEffect = null;
    }

    /// <summary>
    /// The 0 adds nothing for any combo. What matters to OnlyExplodeCells is that the slot isn't
    /// null, and it doesn't call the handler.
    /// </summary>
    public int OnModeButterflyEffect(Combo combo) => 0;
}

/// <summary>Crowns are chosen before all other special pieces, covered ones included.</summary>
public class UnusualCrown : BaseUnusualElement
{
    public override void Init()
    {
        SignalBus.OnPreItemDrop += OnPreLastItemCreated;
        UnusualType = UnusualType.Crown;
        base.Init();
    }

    public override void Release()
    {
        base.Release();
        SignalBus.OnPreItemDrop -= OnPreLastItemCreated;
    }

    public void OnPreLastItemCreated(List<CellView> startCells)
    {
        var count = DrawMissing(FindItemCount(ItemType.Crown));
        if (count < 1)
            return;
        // Colour is the only test, so a special piece of Color4 can be replaced as well.
        foreach (var old in GetRandomItems(WaitingPieces.Find(startCells, i => i.ColorType == ColorType.Color4), count))
            WaitingPieces.Replace(old, ItemPresenter.CreateStartCrownItem(null, old.CellView));
    }
}
