/*
 * Defines special pieces whose arrows show the sides where they can act. Awake finds the arrows in
 * the template, and UpdateArrows switches each one by asking IsOpen through the four direction
 * methods. Derived pieces mainly replace IsOpen with their own rule and ArrowName with their
 * template's prefix. WhitePieceItemView also ties its arrows to the input signals, so it must
 * unsubscribe when it is removed.
 */
namespace Vellaro.Match3;

/// <summary>Pieces with an arrow on each side where they can act. They have no colour.</summary>
public abstract class BaseArrowDirItemView : SpecialItemView
{
    private static readonly (string Name, Direction Way)[] Sides =
        [("up", Direction.Up), ("down", Direction.Down), ("left", Direction.Left), ("right", Direction.Right)];

    /// <summary>
    /// Holds just the arrows that the template has, so a missing side is skipped when they are
    /// switched.
    /// </summary>
    private readonly Dictionary<Direction, SceneObject> _arrows = [];
    private readonly List<Renderer> _arrowSprites = [];

    /// <summary>The prefix of the arrows' names in the template.</summary>
    protected virtual string ArrowName => "arrow_";

    /// <summary>
    /// Overrides that skip this method, because their sprite is elsewhere, have to call BindArrows
    /// themselves.
    /// </summary>
    public override void Awake(Transform transform)
    {
        base.Awake(transform);
        BindArrows(transform);
    }

    public override void Init(CellView? cell, ItemType itemType, ColorType colorType, Direction direction) =>
        base.Init(cell, itemType, ColorType.None, direction);

    public override void SetOrder(int order)
    {
        base.SetOrder(order);
        foreach (var sprite in _arrowSprites)
            OrderParts(order, (sprite, 1));
    }

    public virtual void UpdateArrows()
    {
        // Off the board the arrows keep their current state.
        if (Cell == null)
            return;
        foreach (var (way, arrow) in _arrows)
            arrow.SetActive(way switch
            {
                Direction.Up => IsUpEnable(),
                Direction.Down => IsDownEnable(),
                Direction.Left => IsLeftEnable(),
                _ => IsRightEnable(),
            });
    }

    public void HideArrows()
    {
        foreach (var arrow in _arrows.Values)
            arrow.SetActive(false);
    }

    public virtual bool IsLeftEnable() => IsOpen(Direction.Left);
    public virtual bool IsRightEnable() => IsOpen(Direction.Right);
    public virtual bool IsUpEnable() => IsOpen(Direction.Up);
    public virtual bool IsDownEnable() => IsOpen(Direction.Down);

    /// <summary>
    /// An empty cell or a piece without colour can't be moved.
    /// </summary>
    public bool CanMove(CellView? cell) => cell?.MatchItem is { ColorType: not ColorType.None };

    /// <summary>
    /// By default a side is open if a cell exists there, even an empty one.
    /// </summary>
    protected virtual bool IsOpen(Direction way) => Next(Cell, way) != null;

    /// <summary>
    /// Passes null through, so calls can be nested to look several cells ahead.
    /// </summary>
    protected static CellView? Next(CellView? cell, Direction way) => cell == null ? null : Match3Util.GetCellByDirection(cell, way);

    protected void BindArrows(Transform root)
    {
        foreach (var (name, way) in Sides)
        {
            if (root.Find(ArrowName + name) is not { } arrow)
                continue;
            _arrows[way] = arrow.Object;
            // The sprite sits on the arrow's first child. An arrow without one is still switched
            // on and off, but isn't layered.
            if (FirstChild(arrow)?.Object.GetComponent<SpriteRenderer>() is { } sprite)
                _arrowSprites.Add(sprite);
        }
    }
}

/// <summary>Paints the two cells ahead of it.</summary>
public class ChineseBrushItemView : BaseArrowDirItemView
{
    private Renderer?[] _particles = [];

    public override void Awake(Transform transform)
    {
        base.Awake(transform);
        // Particles that aren't found stay null in the array and are skipped by OrderParts.
        _particles = Array.ConvertAll(new[] { "p1", "p2", "p3" }, name => Part<Renderer>(FirstChild(transform), name));
    }

    public override void SimpleInit()
    {
        base.SimpleInit();
        IsExplodeAvailable = false;
    }

    public override void Init(CellView? cell, ItemType itemType, ColorType colorType, Direction direction)
    {
        base.Init(cell, ItemType.ChineseBrush, colorType, direction);
        // Has to follow the base call, because TakeSurroundings turns the flag on. With it off,
        // CanExplode and CanPreExplode answer false.
        IsExplodeAvailable = false;
    }

    public override void SetOrder(int order)
    {
        base.SetOrder(order);
        foreach (var particle in _particles)
            OrderParts(order, (particle, 1));
    }

    /// <summary>
    /// Needs a piece with a colour on the first cell and a second cell behind it, which may be
    /// empty. With just one cell on that side the inner Next finds it, the outer gives null, and
    /// the arrow stays hidden.
    /// </summary>
    protected override bool IsOpen(Direction way) => CanMove(Next(Cell, way)) && Next(Next(Cell, way), way) != null;
}

public class CompassItemView : BaseArrowDirItemView
{
    private ClipPlayer? _anim;

    public override void Awake(Transform transform)
    {
        Bind(transform, "compass/zhinanzhen04");
        _anim = Part<ClipPlayer>(transform, "compass");
        BindArrows(transform);
    }

    public override void Init(CellView? cell, ItemType itemType, ColorType colorType, Direction direction) =>
        base.Init(cell, ItemType.Compass, colorType, direction);

    public void Play(string name) => _anim.OrNone()?.Play(name);

    /// <summary>
    /// One neighbour with a colour is enough; nothing is required behind it.
    /// </summary>
    protected override bool IsOpen(Direction way) => CanMove(Next(Cell, way));
}

public class SoccerItemView : BaseArrowDirItemView
{
    protected override string ArrowName => "soccer_arrow_";

    public override void Init(CellView? cell, ItemType itemType, ColorType colorType, Direction direction)
    {
        base.Init(cell, itemType, colorType, direction);
        // Replaces the animator of the root object, which the base call fetches, so it must come
        // after it. If the child has none, Animator becomes null and PlayAnim has no visible
        // effect.
        Animator = FirstChild(SpriteImage?.Transform)?.Object.GetComponent<Animator>();
    }

    /// <summary>
    /// Stricter than CanMove: the colour must come after Any in the enum, so a neighbour with the
    /// colour Any doesn't open the side.
    /// </summary>
    protected override bool IsOpen(Direction way) => Next(Cell, way)?.MatchItem is { ColorType: > ColorType.Any };
}

/// <summary>Shows its arrows while the player may move.</summary>
public class WhitePieceItemView : BaseArrowDirItemView
{
    protected override string ArrowName => "Arrow_";

    public override void Awake(Transform transform)
    {
        Bind(transform, "SkullMain/ItemSprite");
        BindArrows(transform);
    }

    public override void Init(CellView? cell, ItemType itemType, ColorType colorType, Direction direction)
    {
        base.Init(cell, itemType, colorType, direction);
        // The arrows stay hidden until the next OnCheckInput.
        HideArrows();
        IsExplodeAvailable = false;
        // Init may run more than once on a view. Removing the handlers first leaves one
        // subscription to each signal, and removing one that isn't there does nothing.
        Unsubscribe();
        SignalBus.OnCheckInput += UpdateArrows;
        SignalBus.OnStopCheckInput += HideArrows;
    }

    public override void RemoveItem()
    {
        base.RemoveItem();
        // Otherwise the signals would keep the removed view in memory and go on calling it.
        Unsubscribe();
    }

    /// <summary>Rises from below the screen; pieces in lower rows start further down.</summary>
    public void PlayCreateTranslateAnim(Action? onComplete)
    {
        // Without an object nothing moves and `onComplete` isn't called.
        if (transform is not { Exists: true })
            return;
        // Read before the piece is moved down, as this is where it must return.
        var to = Position;
        var bottom = Camera.Main?.ScreenToWorld(Vector2.Zero).Y ?? 0f;
        // Row 0 starts 2 units below the screen's bottom edge and row 3 starts 8 below, from 2 * 3
        // + 2. A piece without a cell counts as row 0.
        transform.Position = new Vector3(to.X, bottom - (2 * (Cell?.Y ?? 0) + 2), 0f);
        transform.MoveTo(to, 0.667f).SetEase(Ease.InOutCubic).OnComplete(onComplete);
    }

    private void Unsubscribe()
    {
        SignalBus.OnCheckInput -= UpdateArrows;
        SignalBus.OnStopCheckInput -= HideArrows;
    }
}
