/*
 * Holds a piece's state and takes it from setup to its place on the board. Awake binds the view to
 * its object and must come first; then Init puts it on a cell, StartInit makes it wait above one,
 * or SimpleInit prepares it for display. Piece and cell refer to each other: the cell's MatchItem
 * is the piece in place, and PresetItem is the one still to come. FinishMoving turns the second
 * into the first once MoveTarget has been set. Drawing order goes through SetOrder so that a cover
 * follows its piece.
 */
namespace Vellaro.Match3;

/// <summary>Anything on a cell that can be matched, moved or exploded. A new view is created for each object that comes from the
/// pool, and dropped with it.</summary>
public partial class ItemView
{
    /// <summary>
    /// Differs from the default and moved orders, so Lift leaves a piece without a sprite alone.
    /// </summary>
    private const int OrderWithoutSprite = 120;
    private const int DefaultOrder = 100;
    private const int MovedOrder = 110;
    private const int FrontOrder = 200;

    /// <summary>
    /// Measured by the first Init that finds a sprite and restored by later ones. Zero means not
    /// measured yet.
    /// </summary>
    private Vector2 _originalSize;

    public Animator? Animator;
    public Transform? transform;
    public CellView? PreviousCell;
    public CellView? Cell;
    /// <summary>
    /// Becomes Cell in FinishMoving.
    /// </summary>
    public CellView? MoveTarget;
    public ColorType ColorType;
    public ItemType ItemType;
    public ItemState ItemState;
    public SpriteRenderer? SpriteImage;

    /// <summary>Created on the board by a match. Its gap isn't refilled after it explodes: the refill is already waiting above.</summary>
    public bool IsSpecialCreated;

    /// <summary>A skill shows its own effect on the piece.</summary>
    public bool IsExplodeFX;
    public bool IsMormalMatch;
    public bool IsExplodeAvailable = true;
    public bool _canBeRushedBySeaWave = true;
    public bool _canBeChangeColorByCuttlefish = true;
    public bool HasExternal;
    public bool HasExternal2;

    /// <summary>The cells that a special piece reaches in the chain reaction.</summary>
    public List<CellView>? RelatedCells;
    /// <summary>
    /// A product of factors that Announce multiplies further, so its neutral value is 1, while
    /// ExtraScore starts from 0.
    /// </summary>
    public int Multiple = 1;
    public int Score = 1;
    public int ExtraScore;
    public bool WillBeTarget;
    public Routine? CtAnim;

    /// <summary>The partner of a merge; bats explode around it.</summary>
    public ItemView? TriggerItem;
    public Match3Controller? _match3Controller;
    public LevelPresenter? _levelPresenter;
    public BattleDatas? _battleConfig;
    public SceneObject? PreExplodeFX;
    public SceneObject? FXCommonLight;
    public SceneObject? FXParticleLight;
    public CoverView? Cover;
    public Direction Direction;

    /// <summary>Unique in the process.</summary>
    public int ItemIndex;
    public bool IsExploding;
    public bool IsSkillSelected;
    public bool IsSkillCreated;
    public float startTime;
    public Vector3 startPos;
    public Vector3 destPos;
    public float waitTime;
    public bool isDrop;
    public bool isWaitDrop;
    public float DownTime;

    public string name
    {
        get => transform.OrNone()?.Name ?? "";
        set
        {
            if (transform.Alive())
                transform.Name = value;
        }
    }

    /// <summary>
    /// A piece without an object reports the origin, so zero doesn't prove that it is really there.
    /// </summary>
    public Vector3 Position => transform.OrNone()?.Position ?? Vector3.Zero;
    public Vector3 Rotation => transform.OrNone()?.Euler ?? Vector3.Zero;

    protected BattleDatas Config => _battleConfig ?? BattleDatas.Default;

    private bool IsShown => transform is { Exists: true } t && t.Object.ActiveInHierarchy;

    public virtual void Awake(Transform transform)
    {
        this.transform = transform;
        SpriteImage = transform.Find("ItemSprite")?.Object.GetComponent<SpriteRenderer>();
    }

    /// <summary>For pieces that are only displayed and aren't on a cell.</summary>
    public virtual void SimpleInit()
    {
        TakeSurroundings();
        SetOrderDefault();
        SetVisible(true);
    }

    public virtual void Init(CellView? cell, ItemType itemType, ColorType colorType, Direction direction)
    {
        // Comes before ResetItem, which resets the animator fetched here.
        TakeSurroundings();
        IsExploding = false;
        // Must run before the new values are set: it removes an old cover and lights while the
        // piece still refers to them, and Cover is set to null further down.
        ResetItem();
        (Cell, ColorType, ItemType) = (cell, colorType, itemType);
        SetOrderDefault();
        // Replaces whatever the cell held, without telling the former piece.
        if (cell != null)
            cell.MatchItem = this;
        if (SpriteImage.Alive())
        {
            if (_originalSize == Vector2.Zero)
                _originalSize = SpriteImage.Sprite?.Size ?? Vector2.Zero;
            SpriteImage.Size = _originalSize;
            SpriteImage.Color = Color.White;
            SpriteImage.Transform.LocalScale = Vector3.One;
        }
        SetVisible(true);
        ItemIndex = Match3Util.ItemIndex++;
        // Init can run again on the same view, so the check keeps it from being listed twice.
        if (_levelPresenter?.ItemPresenter is { } pieces && !pieces.Items.Contains(this))
            pieces.Items.Add(this);
        (IsSkillSelected, IsSpecialCreated, IsExplodeFX, HasExternal) = (false, false, false, false);
        (RelatedCells, Cover, TriggerItem) = (null, null, null);
        (ExtraScore, Multiple, Score) = (0, 1, 1);
        ForgetOneTurn();
        Direction = direction;
    }

    /// <summary>The piece waits above the board; its cell, if any, knows it as the next piece.</summary>
    public void StartInit(CellView? cell, ItemType itemType, ColorType colorType, Direction direction)
    {
        // Init makes the piece the cell's MatchItem; the lines below move it to PresetItem. The
        // cell therefore ends with no piece in place, whatever it held before. MoveTarget is left
        // empty and must be set before FinishMoving.
        Init(cell, itemType, colorType, direction);
        if (cell == null)
            return;
        (cell.MatchItem, cell.PresetItem) = (null, this);
        (Cell, MoveTarget) = (null, null);
    }

    public int GetOrder() => SpriteImage.OrNone()?.SortingOrder ?? OrderWithoutSprite;
    public string GetOrderLayerName() => SpriteImage.OrNone()?.SortingLayer ?? "Default";

    public virtual void SetOrder(int order)
    {
        if (SpriteImage.Alive())
            SpriteImage.SortingOrder = order;
        // The cover receives the piece's own order and puts itself one above it.
        Cover.OrNone()?.SetCoverOrder(order);
    }

    /// <summary>A moved piece passes in front of its neighbours; one already brought forward for another reason stays there.</summary>
    public void Lift(bool isMoved)
    {
        // Exact comparisons limit this to 100 and 110: a piece at 100 goes to 110 and back, while
        // one at 200 is untouched by both calls.
        if (isMoved && GetOrder() == DefaultOrder)
            SetOrder(MovedOrder);
        else if (!isMoved && GetOrder() == MovedOrder)
            SetOrderDefault();
    }

    public virtual void SetOrderFront() => SetOrder(FrontOrder);
    public virtual void SetOrderDefault() => SetOrder(DefaultOrder);

    public virtual void SetMaterial(Material? material)
    {
        if (SpriteImage.Alive() && material != null)
            SpriteImage.Material = material;
    }

    public virtual void SetVisible(bool visible) => SpriteImage.OrNone()?.Object.SetActive(visible);

    /// <summary>For pieces with something to release.</summary>
    public virtual void Dispose() { }

    public void RemoveItemFromList() => _levelPresenter?.ItemPresenter.OrNone()?.Items.Remove(this);

    public bool IsSingleColor() => ColorType is >= ColorType.Color1 and <= ColorType.Color6;
    /// <summary>
    /// The pattern takes in both states, and IsExplodeAvailable is required for either.
    /// CanPreExplode is narrower, as a piece can be marked only once.
    /// </summary>
    public bool CanExplode() => ItemState is ItemState.Normal or ItemState.PreExplode && IsExplodeAvailable;
    public bool CanPreExplode() => ItemState == ItemState.Normal && IsExplodeAvailable;
    public bool CanBeRushedBySeaWave() => _canBeRushedBySeaWave && !HaveCoverVine() && !HaveCoverBubble();

    public bool CanBeChangeColorByCuttlefish() =>
        _canBeChangeColorByCuttlefish && IsSingleColor() && !HaveCoverVine() && !HaveCoverBubble();

    /// <summary>These show one side's colour in place of the piece.</summary>
    public void Change2Color1Display() => ChangeDisplay(ColorType.Color1);
    public void Change2Color2Display() => ChangeDisplay(ColorType.Color2);

    public void ResetMovement()
    {
        startTime = (float)Time.Now;
        startPos = Position;
        // Without a target the destination is the origin, so MoveTarget should be set before this
        // call.
        destPos = MoveTarget?.Position ?? Vector3.Zero;
    }

    /// <summary>Called when the piece has reached its cell.</summary>
    public virtual void FinishMoving()
    {
        // With no MoveTarget the piece ends up without a cell, and no cell is updated.
        Cell = MoveTarget;
        MoveTarget = null;
        if (Cell != null)
            (Cell.MatchItem, Cell.PresetItem, Cell.IsMoving) = (this, null, false);
        (isDrop, isWaitDrop, DownTime) = (false, false, 0f);
        PlayAnim("Fall");
        SignalBus.OnPlayAudioOnce?.Invoke("VS_Drop", 0.1f);
        // Just the drop state ends here; a piece that is in PreExplode, for example, stays marked.
        if (ItemState == ItemState.Drop)
            ItemState = ItemState.Normal;
    }

    private void TakeSurroundings()
    {
        _match3Controller = Match3Controller.Instance;
        _battleConfig = _match3Controller?.BattleConfig;
        _levelPresenter = _match3Controller?.LevelPresenter;
        (IsExplodeAvailable, ItemState) = (true, ItemState.Normal);
        // The surroundings and state above are set even without an object; only the animator and
        // scale need one.
        if (transform is not { Exists: true })
            return;
        Animator = transform.Object.GetComponent<Animator>();
        transform.LocalScale = Vector3.One;
    }

    private void ChangeDisplay(ColorType color)
    {
        if (transform is not { Exists: true })
            return;
        var loader = BattleResourceLoader.Instance;
        // The replacement takes its position and parent from the old object, so it is created
        // before that object goes back to the loader. This view's own ColorType doesn't change.
        loader.CreateColorItem(color, ItemType.NormalColor, Position, Vector3.Zero, transform.Parent);
        loader.RemoveItem(transform);
    }
}
