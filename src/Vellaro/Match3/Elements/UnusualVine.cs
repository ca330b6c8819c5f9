/*
 * Puts rockets, bombs and lightning pieces under vines, up to the limit in UnusualData. Init draws
 * InitialPoints; during the first fill, OnPreItemCreate changes the type of a piece at such a
 * point and OnPreItemInited then covers it. In later fills, OnPreItemDrop swaps plain waiting
 * pieces for special ones and covers them itself. Both ways end in Wrap, which relies on the order
 * of Wrapped.
 */
namespace Vellaro.Match3.Tools;

/// <summary>Special pieces wrapped in vines. Some places are chosen before the first fill; later fills add more.</summary>
public class UnusualVine : BaseUnusualElement
{
    /// <summary>In the order of the cover types, which start at 1.</summary>
    private static readonly ItemType[] Wrapped = [ItemType.HRocket, ItemType.VRocket, ItemType.Bomb, ItemType.Lightning];

    /// <summary>X is the position in the column, Y the column.</summary>
    public List<IntV2> InitialPoints = [];

    public override void Init()
    {
        SignalBus.OnPreItemCreate += OnPreItemCreate;
        SignalBus.OnPreItemInited += OnPreItemInited;
        SignalBus.OnPreItemDrop += OnPreItemDrop;
        UnusualType = UnusualType.Vine;
        base.Init();
        InitialPoints = DrawPoints();
    }

    public override void Release()
    {
        base.Release();
        SignalBus.OnPreItemCreate -= OnPreItemCreate;
        SignalBus.OnPreItemInited -= OnPreItemInited;
        SignalBus.OnPreItemDrop -= OnPreItemDrop;
    }

    /// <summary>
    /// Counts covers and not types, as a rocket or bomb without vines doesn't use up the limit.
    /// </summary>
    public override int FindItemCoverCount() => ItemPresenter.Items.Count(i => i.HaveCoverVine());

    public void OnPreItemCreate(
        CellView cell, ref ItemType itemType, ref ColorType colorType, ref Direction direction, int x, int y, bool isFirst)
    {
        // Pieces that return here don't advance IdCounter, so it counts only the plain pieces of
        // the first fill.
        if (itemType != ItemType.NormalColor || !InitialEnter)
            return;
        (Col, Row) = Math.DivRem(IdCounter++, GridPresenter.Height);
        // With a height of 9, an IdCounter of 20 gives Col 2 and Row 2, which matches the point
        // (2, 2).
        if (InitialPoints.Find(p => p.X == Row && p.Y == Col) is not { } point || FindItemCoverCount() >= UnusualData.max)
            return;
        itemType = Wrapped[RandomTool.Range(0, Wrapped.Length)];
        InitialPoints.Remove(point);
    }

    public void OnPreItemInited(ItemView item)
    {
        // Wrap goes by type alone, so a rocket that didn't come from a point is covered too.
        if (InitialEnter && item.Cover == null)
            Wrap(item);
    }

    public void OnPreItemDrop(List<CellView> startCells)
    {
        var count = DrawMissing(FindItemCoverCount());
        if (count < 1)
            return;
        var candidates = new List<(CommonMatchItem Old, ItemType Type)>();
        // The type is drawn along with the chance, before the pick below, so candidates that
        // aren't picked have used their draws too.
        foreach (var old in WaitingPieces.Find(startCells, i => i.ItemType == ItemType.NormalColor))
            if (WaitingPieces.IsDrawn(UnusualData.ratio))
                candidates.Add((old, Wrapped[RandomTool.Range(0, Wrapped.Length)]));
        foreach (var (old, type) in GetRandomItems(candidates, count))
        {
            var made = ItemPresenter.CreateStartVineItem(null, old.CellView, type, old.ItemView.ColorType);
            WaitingPieces.Replace(old, made);
            // OnPreItemInited covers pieces only during the first fill, so this one is covered
            // here.
            Wrap(made);
        }
    }

    private void Wrap(ItemView item)
    {
        // A bomb has index 2 and gets cover type 3. A type that isn't listed gives -1 + 1 = 0 and
        // stays uncovered.
        var kind = Array.IndexOf(Wrapped, item.ItemType) + 1;
        if (kind > 0)
            ItemPresenter.Cover(item, (CoverType)kind);
    }

    /// <summary>Draws once for every cell, even when there are already enough points.</summary>
    private List<IntV2> DrawPoints()
    {
        var points = new List<IntV2>();
        var count = 0;
        for (var column = 0; column < GridPresenter.Width; column++)
            for (var row = 0; row < GridPresenter.Height; row++)
            {
                // Each cell is a candidate whatever its draw: the draws decide how many points
                // there are, GetRandomItems decides where.
                points.Add(new IntV2(row, column));
                if (WaitingPieces.IsDrawn(UnusualData.ratio) && count < UnusualData.max)
                    count++;
            }
        points.Reverse();
        // With a min of 3 and a max of 5, one success still gives 3 points, and nine give 5.
        return GetRandomItems(points, Math.Max(count, UnusualData.min));
    }
}
