/*
 * Classifies pieces, swaps a piece for one of another type or colour, and lists board positions in
 * a spiral. A piece isn't altered in place: `Replace` does the swap at once, and `IEReplace` is a
 * coroutine that plays the old piece's exit first; the public change methods only choose their
 * arguments. Both create the new piece before removing the old one, so that a failed creation
 * leaves the old one on the board. The spiral methods share `Walk`, which goes one straight
 * stretch.
 */
using System.Collections;

namespace Vellaro.Match3.Utilities;

/// <summary>Kinds of pieces, and pieces that turn into others.</summary>
public static partial class Match3Util
{
    public static int ItemIndex;

    /// <summary>The piece that a match leaves behind.</summary>
    public static ItemType GetMatchItemType(MatchType matchType) => SignalBus.OnModeLightningRounds != null ? ItemType.Lightning : matchType switch
    {
        MatchType.Line4V => ItemType.VRocket,
        MatchType.Line4H => ItemType.HRocket,
        MatchType.TL => ItemType.Bomb,
        MatchType.Line5 => ItemType.Lightning,
        _ => ItemType.None,
    };

    public static bool IsColorType(ItemView item) => item.ColorType != ColorType.None;
    /// <summary>
    /// The range tests here and below depend on the order of the `ItemType` values: a type inserted
    /// between the two ends is included too.
    /// </summary>
    public static bool IsSpecialType(ItemView item) => item.ItemType is >= ItemType.Bomb and <= ItemType.Lightning;
    public static bool IsItemNormalSpecial(ItemView item) => item.ItemType is >= ItemType.NormalColor and <= ItemType.Lightning;

    public static void ChangeItemType(ItemView item, ItemType itemType) => Replace(item, itemType, item.ColorType, true);
    public static void ChangeItemColor(ItemView item, ColorType colorType) => Replace(item, item.ItemType, colorType, false);

    public static void ChangeItemTypeNColor(ItemView item, ItemType itemType, ColorType colorType) =>
        Replace(item, itemType, colorType, false);

    public static IEnumerator IEChangeItemType(ItemView item, ItemType itemType) =>
        IEReplace(item, itemType, item.ColorType, item.ItemType != itemType, 0.85f, false);

    /// <summary>
    /// A null item gives an empty enumerator, so the caller can run the result either way. The
    /// colours are compared when this is called, not when the coroutine starts.
    /// </summary>
    public static IEnumerator IEChangeItemColor(ItemView? item, ColorType colorType) => item == null
        ? Enumerable.Empty<object>().GetEnumerator()
        : IEReplace(item, item.ItemType, colorType, item.transform.Alive() && item.ColorType != colorType, 0.58f, true);

    /// <summary>Every position of the board in a spiral from the middle.</summary>
    public static List<IntV2>? OrderCyclotronCells()
    {
        if (Grid is not { } grid)
            return null;
        // An even height has no middle row, so the start moves one cell up and left: 8 by 8 starts
        // at (3, 3), as 7 by 7 does.
        var even = grid.Height % 2 == 0 ? 1 : 0;
        var points = new List<IntV2> { new(grid.Width / 2 - even, grid.Height / 2 - even) };
        var at = points[0];
        // On boards that are not square the spiral leaves the board and comes back.
        for (var (direction, step) = (1, 1); points.Count < grid.Width * grid.Height; direction++)
        {
            // Stretches grow 1, 1, 2, 2, 3, 3, turning right, down, left, up. On 3 by 3 that is
            // (1, 1), (2, 1), (2, 2), (1, 2), (0, 2), (0, 1), (0, 0), (1, 0), (2, 0). The loop
            // ends by the number of points, so the grid must return a cell for each position,
            // holes included.
            Walk(direction % 4, (step++ + 1) / 2, ref at, p => grid[p.X, p.Y] != null, points);
        }
        return points;
    }

    /// <summary>One straight stretch of the spiral; false when it has left the board.</summary>
    public static bool NextPathV2s(int width, int height, int startDir, ref int curDir, ref int curStep, IntV2 lastPoint, ref List<IntV2> points)
    {
        var before = points.Count;
        var at = lastPoint;
        Walk(curDir % 4, curStep, ref at, p => p.X >= 0 && p.X < width && p.Y >= 0 && p.Y < height, points);
        // Directions run from 1 to 4 here; 4 % 4 is 0, which `Walk` takes as up, and the next one
        // is 1 again.
        curDir = curDir % 4 + 1;
        return points.Count - before == curStep;
    }

    /// <summary>Where skulls may land: plain pieces that belong to neither side.</summary>
    public static List<CellView>? FindProperPreSkulls(int count)
    {
        if (Grid is not { } grid)
            return null;
        var candidates = grid.ExistingCells.FindAll(c => c.MatchItem is
        {
            ItemType: ItemType.NormalColor, Cover: null, ColorType: >= ColorType.Color3 and <= ColorType.Color6,
        });
        var found = new List<CellView>();
        // `TakeRandom` removes what it picks, so no cell comes twice; with too few candidates the
        // list is shorter than `count`.
        while (found.Count < count && candidates.Count > 0)
            found.Add(TakeRandom(candidates));
        return found;
    }

    public static void SetBtnClickable(Button btn, bool isClickable) => btn.Enabled = isClickable;

    public static void AddScore(PlayerData playerData, int score) => playerData.Score += score;
    public static void AddEnergy(PlayerData playerData, int energy) => playerData.Energy += energy;
    public static void SetScore(PlayerData playerData, int score) => playerData.Score = score;
    public static void SetEnergy(PlayerData playerData, int energy) => playerData.Energy = energy;

    private static void Walk(int direction, int steps, ref IntV2 at, Func<IntV2, bool> isInside, List<IntV2> points)
    {
        var (dx, dy) = direction switch
        {
            1 => (1, 0),
            2 => (0, 1),
            3 => (-1, 0),
            _ => (0, -1),
        };
        for (; steps > 0; steps--)
        {
            // The position moves on even outside the board, where no point is added; otherwise the
            // spiral couldn't come back in at the right place.
            at = new IntV2(at.X + dx, at.Y + dy);
            if (isInside(at))
                points.Add(at);
        }
    }

    private static void Replace(ItemView item, ItemType type, ColorType colour, bool ignoreCallback)
    {
        // An unchanged piece returns early, so it isn't rebuilt. A rebuilt one is created without
        // cover or direction, whatever the old one had.
        if (Level is not { } level || (item.ItemType, item.ColorType) == (type, colour))
            return;
        // Without a template for the new type, the piece stays as it is.
        if (level.ItemPresenter.CreateItem(item.Cell, type, colour, CoverType.None, Direction.None, ignoreCallback) is not { } made)
            return;
        item.RemoveItem();
        TansyTools.Instance.DOLateExec(0.1f, Match3Controller.Instance!.Object, () => made.PlayAnim("Showup"));
    }

    private static IEnumerator IEReplace(ItemView item, ItemType type, ColorType colour, bool isNew, float seconds, bool resets)
    {
        if (Level is not { } level || !isNew)
            yield break;
        item.PlayAnim("Disappear");
        yield return Wait.Seconds(seconds);
        // The cell is read after the wait, so the new piece appears where the old one is by then;
        // type and colour were fixed at the call.
        if (level.ItemPresenter.CreateItem(item.Cell, type, colour, CoverType.None, Direction.None, false) is not { } made)
        {
            // The old piece has already played its exit, so it has to be shown again when nothing
            // replaces it.
            item.PlayAnim("Showup");
            yield break;
        }
        // Only the colour change asks for this reset, which must come before the piece is removed.
        if (resets)
            item.ResetItem();
        item.RemoveItem();
        made.PlayAnim("Showup");
    }
}
