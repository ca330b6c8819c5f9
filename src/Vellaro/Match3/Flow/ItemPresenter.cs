/*
 * Builds pieces by getting a scene object from the resource loader, wrapping it in AwakeItemView
 * and then initialising it. Pieces that go straight into a cell get Init, while those that wait
 * outside the board get StartInit, mostly through CreateStart, where subscribers can still alter
 * them. Init must run first, because colours for new pieces come from the level presenter's
 * queues. RecoverOneTurn brings back pieces that were replaced for a turn, choosing another colour
 * where the old one is missing or, for some types, would match.
 */
namespace Vellaro.Match3.Presenters;

/// <summary>Creates the board's pieces, in cells and above the board, and lays out the starting colours of a level.</summary>
public partial class ItemPresenter : MonoBase
{
    /// <summary>The distance between pieces waiting above an entry point.</summary>
    private const float _offset = 2f;

    /// <summary>
    /// Null until Init has run.
    /// </summary>
    private LevelPresenter _levelPresenter = null!;

    /// <summary>Every piece on the board. Pieces add and remove themselves.</summary>
    public List<ItemView> Items = [];

    public override void Init()
    {
        Items.Clear();
        _levelPresenter = Match3Controller.Instance!.LevelPresenter;
    }

    /// <summary>
    /// ForEach throws if the list changes while it runs, so SetOrderDefault must not add or remove
    /// pieces.
    /// </summary>
    public void SetAllItemOrderToDefault() => Items.ForEach(i => i.SetOrderDefault());

    /// <summary>
    /// Only wraps the object; the caller still has to run Init or StartInit on the piece.
    /// </summary>
    public ItemView AwakeItemView(SceneObject go, ItemType itemType)
    {
        var item = PieceKinds.Create(itemType);
        item.Awake(go.Transform);
        return item;
    }

    /// <summary>Creates the next piece for an entry point.</summary>
    public ItemView? CreateStartColorItem(CellView? targetCell, CellView? startCell, int index, int x, int y, bool isFirst)
    {
        // Covers a missing cell, a missing transform and a destroyed one. Leaving before the
        // colour is taken keeps the column's queue unchanged.
        if (startCell?.transform is not { Exists: true })
        {
            VLDebug.LogError("Current Cell Has Been Destroyed!");
            return null;
        }
        // Removes the colour from the queue of the start cell's column, even if a subscriber
        // replaces it in CreateStart.
        var colour = _levelPresenter.GetPreCreatedColor(startCell.X);
        return CreateStart(targetCell, Waiting(startCell, index), ItemType.NormalColor, colour, x, y, isFirst);
    }

    /// <summary>Creates a given piece above an entry point.</summary>
    public ItemView CreateStartColorItem(CellView startCell, ItemType itemType, ColorType colorType, Direction direction)
    {
        // Skips OnPreItemCreate, so subscribers cannot change the requested piece before it is
        // made.
        var item = Spawn(itemType, colorType, High(startCell));
        item.StartInit(null, itemType, colorType, direction);
        SignalBus.OnPreItemInited?.Invoke(item);
        return item;
    }

    /// <summary>
    /// Raises neither of the two signals for new pieces. An index of 1 puts the piece one offset, 2
    /// units, from the start.
    /// </summary>
    public ItemView CreateStartVineItem(CellView? targetCell, CellView startCell, ItemType itemType, ColorType colorType)
    {
        var item = Spawn(itemType, colorType, Waiting(startCell, 1));
        item.StartInit(targetCell, itemType, colorType, Direction.None);
        return item;
    }

    /// <summary>
    /// Both positions include that of the start cell, so it is subtracted once. For a column that
    /// falls, the piece waits 3 + 2 = 5 units above the start.
    /// </summary>
    public ItemView CreateStartTreasureItem(CellView? targetCell, CellView startCell) =>
        CreateStart(targetCell, High(startCell) + Waiting(startCell, 1) - startCell.Position, ItemType.Treasure, ColorType.None, 0, 0, false);

    public ItemView CreateStartCrownItem(CellView? targetCell, CellView startCell) =>
        CreateStart(targetCell, High(startCell), ItemType.Crown, ColorType.Color4, 0, 0, false);

    public ItemView CreateDiamondItem(ColorType colorType, Vector3 pos) =>
        CreateStart(null, pos, ItemType.Diamond, colorType, 0, 0, false);

    /// <summary>Null when the content has no such piece.</summary>
    public ItemView? CreateItem(CellView? cellView, ItemType itemType, ColorType colorType, CoverType coverType, Direction direction, bool ignoreCallback)
    {
        if (cellView?.transform is not { Exists: true })
            return null;
        var loader = BattleResourceLoader.Instance;
        if (loader.CreateItem(itemType, colorType, cellView.Position, Vector3.Zero, Transform) is not { } go)
            return null;
        var item = AwakeItemView(go, itemType);
        item.Init(cellView, itemType, colorType, direction);
        if (coverType != CoverType.None)
            Cover(item, coverType);
        // Raised even with ignoreCallback, which holds back only the signal for special pieces.
        SignalBus.OnItemSimpleCreate?.Invoke(cellView);
        if (!ignoreCallback && Match3Util.IsSpecialType(item))
            SignalBus.OnNormalSpecialCreate?.Invoke(item);
        return item;
    }

    /// <summary>
    /// Does nothing for a piece without a sprite, since the cover is attached to the sprite's
    /// transform.
    /// </summary>
    public void Cover(ItemView item, CoverType coverType)
    {
        if (item.SpriteImage is { } sprite)
            BattleResourceLoader.Instance.CreateCover(item, coverType, item.Position, item.Rotation, sprite.Transform)
                ?.GetComponent<CoverView>()?.Init(item);
    }

    /// <summary>
    /// Raises no signals itself, and clears the cell's preset and the piece's move target once Init
    /// is done.
    /// </summary>
    public ItemView CreateColorItem(CellView cellView, ColorType colorType)
    {
        var item = Spawn(ItemType.NormalColor, colorType, cellView.Position);
        item.Init(cellView, ItemType.NormalColor, colorType, Direction.None);
        (cellView.PresetItem, item.MoveTarget) = (null, null);
        return item;
    }

    /// <summary>Turns the piece into a plain one in a colour that makes no match there.</summary>
    public ColorType SetNextTurnColor(ItemView item)
    {
        item.ItemType = ItemType.NormalColor;
        // The second argument is a count: with a colorNum of 4, these are Color1 and the three
        // values after it.
        var colours = Enumerable.Range((int)ColorType.Color1, Math.Max(0, (int)BattleInfo.InitInfo.colorNum)).ToList();
        while (colours.Count > 0)
        {
            var at = RandomTool.Range(0, colours.Count);
            // Set on the piece itself because CheckMatch takes no arguments; a colour that passes
            // is therefore already in place.
            item.ColorType = (ColorType)colours[at];
            if (DetectUtil.CheckMatch() is null or { Count: 0 })
                return item.ColorType;
            // Each colour is tried once at most, so the loop ends.
            colours.RemoveAt(at);
        }
        VLDebug.LogError("ItemPresenter : Special Item Change Color In Next Turn Is Erroring!!!");
        return ColorType.Color1;
    }

    /// <summary>Restores the pieces that were replaced for one turn; true if there were any.</summary>
    public bool RecoverOneTurn()
    {
        var found = false;
        // Goes by index because CreateItem can add to Items during the loop, which would make a
        // foreach throw.
        for (var i = 0; i < Items.Count; i++)
        {
            if (Items[i] is not { IsOneTurn: true } item)
                continue;
            found = true;
            // With no earlier type nothing is made and the piece just disappears, but the result
            // is still true.
            var made = item.PreItemType == ItemType.None
                ? null
                : CreateItem(item.Cell, item.PreItemType, ColourToRecover(item), CoverType.None, Direction.None, true);
            // The board may settle again before the piece is gone.
            item.IsOneTurn = false;
            item.PlayAnim("Disappear");
            // The old piece stays for half a second while its animation plays, so until then it
            // exists alongside its replacement.
            TansyTools.Instance.DOLateExec(0.5f, () =>
            {
                item.RemoveItem();
                made?.PlayAnim("Showup");
            });
        }
        return found;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // Drops every subscriber at once; whoever needs the signal later must subscribe again.
        SignalBus.OnItemSimpleCreate = null;
        ScriptModules.Tell("Game/Item/ItemManager", module => module.CallStaticAction("ReleaseAll"));
    }

    private static Vector3 High(CellView start) => start.Position + new Vector3(0f, 3f, 0f);

    /// <summary>Pieces queue up above a column, or below it if it rises. In rows they wait on the side that they will move
    /// toward.</summary>
    private static Vector3 Waiting(CellView start, int index) => start.Position + _offset * index * start.Direction switch
    {
        Direction.Up => -Vector3.UnitY,
        Direction.Down => Vector3.UnitY,
        Direction.Left => -Vector3.UnitX,
        Direction.Right => Vector3.UnitX,
        _ => Vector3.Zero,
    };

    private ColorType ColourToRecover(ItemView item)
    {
        var isColourless = item.ItemType is ItemType.Bat or ItemType.ChineseBrush or ItemType.Compass;
        // The trial in WouldMatch runs only for the three types above. Others get their earlier
        // colour back without a test, unless it was None.
        return item.PreColorType == ColorType.None || isColourless && WouldMatch(item) ? SetNextTurnColor(item) : item.PreColorType;
    }

    /// <summary>
    /// Tries the colour on the piece itself and then sets None, not the previous value, so it suits
    /// only pieces that have no colour.
    /// </summary>
    private static bool WouldMatch(ItemView item)
    {
        item.ColorType = item.PreColorType;
        var combos = DetectUtil.CheckMatch();
        item.ColorType = ColorType.None;
        return combos is { Count: > 0 };
    }

    /// <summary>The battle's rules may change the piece before it is created.</summary>
    private ItemView CreateStart(CellView? target, Vector3 at, ItemType type, ColorType colour, int x, int y, bool isFirst)
    {
        var direction = Direction.None;
        // Must come before Spawn, since type and colour decide which object is created. The target
        // can be null, as it is for diamonds, so subscribers have to allow for that.
        SignalBus.OnPreItemCreate?.Invoke(target!, ref type, ref colour, ref direction, x, y, isFirst);
        var item = Spawn(type, colour, at);
        item.StartInit(target, type, colour, direction);
        SignalBus.OnPreItemInited?.Invoke(item);
        return item;
    }

    /// <summary>
    /// Throws if the content lacks the piece, where CreateItem returns null, so callers need no
    /// check.
    /// </summary>
    private ItemView Spawn(ItemType type, ColorType colour, Vector3 at)
    {
        var go = BattleResourceLoader.Instance.CreateColorItem(colour, type, at, Vector3.Zero, Transform)
            ?? throw new InvalidOperationException($"The content has no piece {type} in {colour}.");
        go.Transform.LocalScale = Vector3.One;
        return AwakeItemView(go, type);
    }
}
