namespace Vellaro.Match3;

/// <summary>Flies off in its direction when it explodes.</summary>
public class ArrowItemView : ItemView
{
    private const int ArrowFrontOrder = 106;
    private const float Flight = 12f;

    private Renderer? _shadow;
    private Renderer?[] _wings = [];

    public Transform? RocketParent;

    public override void Awake(Transform transform)
    {
        this.transform = transform;
        RocketParent = FirstChild(transform);
        SpriteImage = Part<SpriteRenderer>(RocketParent, "hj_hhs");
        _shadow = Part<Renderer>(RocketParent, "hj_ty");
        _wings = Array.ConvertAll(new[] { "hj_bj01", "hj_bj02", "hj_bj02_1", "hj_bj03" }, name => Part<Renderer>(RocketParent, name));
        _canBeRushedBySeaWave = false;
    }

    public override void Init(CellView? cell, ItemType itemType, ColorType colorType, Direction direction)
    {
        if (RocketParent == null)
            return;
        Tween.Kill(RocketParent);
        RocketParent.LocalPosition = Vector3.Zero;
        base.Init(cell, itemType, colorType, direction);
        float? angle = direction switch
        {
            Direction.Up => 90f,
            Direction.Down => -90f,
            Direction.Left => 180f,
            Direction.Right => 0f,
            _ => null,
        };
        if (angle is { } z)
            RocketParent.LocalEuler = new Vector3(0f, 0f, z);
    }

    public override void SetOrder(int order)
    {
        base.SetOrder(order);
        OrderParts(order, (_shadow, -1), (_wings[0], -1), (_wings[1], 1), (_wings[2], 1), (_wings[3], -1));
    }

    public override void SetOrderFront() => SetOrder(ArrowFrontOrder);

    public override void FinishMoving()
    {
        base.FinishMoving();
        Play("Default");
    }

    public void Play(string name) => transform.OrNone()?.Object.GetComponent<ClipPlayer>()?.Play(name);

    /// <summary>Reports completion when the arrow leaves; it keeps flying by itself.</summary>
    public void Launch(Action? onComplete)
    {
        if (!transform.Alive() || !RocketParent.Alive())
        {
            onComplete?.Invoke();
            return;
        }
        Play("Skill");
        var (from, way) = (RocketParent.LocalPosition, Way());
        RocketParent.LocalMoveTo(from - way, 0.3).SetEase(Ease.OutQuad).BindTo(transform.Object).OnComplete(() =>
        {
            Fly(from + way * Flight, 20f).SetDelay(0.1);
            onComplete?.Invoke();
        });
    }

    public void LaunchNoPrepare()
    {
        if (!transform.Alive() || !RocketParent.Alive())
            return;
        Play("Skill");
        Fly(RocketParent.LocalPosition + Way() * Flight, 18f).SetEase(Ease.InQuad);
    }

    private Vector3 Way()
    {
        var angle = RocketParent!.LocalEuler.Z * MathF.PI / 180f;
        return new Vector3(MathF.Cos(angle), MathF.Sin(angle), 0f);
    }

    private Tween Fly(Vector3 to, float speed) =>
        RocketParent!.LocalMoveTo(to, speed.SecondsAt(RocketParent!.LocalPosition, to)).BindTo(transform!.Object);
}

/// <summary>Belongs to both sides until it explodes, then counts for the side that is moving.</summary>
public class BeanItemView : ItemView
{
    private Renderer? _redLight, _pinkLight, _maskLight;
    private SpriteMask? _spriteMask;

    public override void Awake(Transform transform)
    {
        Bind(transform, "RedBlue/redblue02");
        var both = transform.Find("RedBlue");
        (_redLight, _pinkLight) = (Part<Renderer>(both, "tool_baxin01"), Part<Renderer>(both, "hit/rr"));
        (_maskLight, _spriteMask) = (Part<Renderer>(both, "mask/light_bomb04"), Part<SpriteMask>(both, "mask"));
    }

    public override void Init(CellView? cell, ItemType itemType, ColorType colorType, Direction direction) =>
        base.Init(cell, itemType, colorType, Direction.None);

    public override void SetOrder(int order)
    {
        base.SetOrder(order);
        SetMaskEffectOrder(order);
    }

    public void SetMaskEffectOrder(int order)
    {
        OrderParts(order, (_maskLight, 2), (_pinkLight, 3), (_redLight, 1));
        if (_spriteMask.Alive())
            (_spriteMask.FrontOrder, _spriteMask.BackOrder) = (order + 2, order + 1);
    }

    public override bool Explode(Action? onComplete, bool showItemExplodeAnim)
    {
        var net = NetService.Instance;
        if (ColorType == ColorType.Color12)
            ColorType = net.IsSelfTurn() == net.IsLeader ? ColorType.Color1 : ColorType.Color2;
        return base.Explode(onComplete, showItemExplodeAnim);
    }
}

public class CrownItemView : ItemView
{
    public override void Init(CellView? cell, ItemType itemType, ColorType colorType, Direction direction)
    {
        base.Init(cell, itemType, colorType, Direction.None);
        (Score, _canBeChangeColorByCuttlefish) = (3, false);
    }
}

/// <summary>Worth the number on its label.</summary>
public class CrystalItemView : ItemView
{
    private WorldText? _scoreLabel;

    public override void Awake(Transform transform)
    {
        Bind(transform, "Amethyst/tool_zishuijing01");
        _scoreLabel = SpriteImage?.Object.GetComponentInChildren<WorldText>(true);
    }

    public override void Init(CellView? cell, ItemType itemType, ColorType colorType, Direction direction)
    {
        base.Init(cell, itemType, colorType, Direction.None);
        (Score, _canBeChangeColorByCuttlefish) = (3, false);
    }

    public override void SetOrder(int order)
    {
        base.SetOrder(order);
        OrderParts(order, (_scoreLabel, 1));
    }

    public void SetScore(int score)
    {
        Score = score;
        if (!_scoreLabel.Alive())
            return;
        _scoreLabel.Text = $"+{score}";
        _scoreLabel.SortingOrder = GetOrder() + 1;
    }
}

public class FairyBeanItemView : ItemView
{
    private Renderer? icon0, icon1, cloud;

    public override void Awake(Transform transform)
    {
        Bind(transform, "ItemSprite/icon");
        var root = transform.Find("ItemSprite");
        (icon0, icon1, cloud) = (Part<Renderer>(root, "icon/xiandou3"), Part<Renderer>(root, "xiandou2"), Part<Renderer>(root, "icon/Cloud"));
    }

    public override void Init(CellView? cell, ItemType itemType, ColorType colorType, Direction direction) =>
        base.Init(cell, itemType, colorType, Direction.None);

    public override void SetOrder(int order)
    {
        base.SetOrder(order);
        OrderParts(order, (SpriteImage, 2), (icon0, 1), (icon1, 0));
        SetMaskEffectOrder(order);
    }

    public void SetMaskEffectOrder(int order) => OrderParts(order, (cloud, 0));
    public override bool Explode(Action? onComplete, bool showItemExplodeAnim) => base.Explode(onComplete, true);
}

public class MonsterItemView : SpecialItemView
{
    public override void Awake(Transform transform)
    {
        Bind(transform, "monster");
        (_canBeRushedBySeaWave, _canBeChangeColorByCuttlefish) = (false, false);
    }
}

/// <summary>Stays where it is, whatever blasts hit it. Its sprite only marks the place; the chest is part of the template.</summary>
public class TreasureItemView : SpecialItemView
{
    public override void Awake(Transform transform)
    {
        Bind(transform, "box");
        (IsExplodeAvailable, _canBeRushedBySeaWave) = (false, false);
    }

    public override void Init(CellView? cell, ItemType itemType, ColorType colorType, Direction direction)
    {
        base.Init(cell, itemType, colorType, direction);
        if (SpriteImage.Alive())
            SpriteImage.Color = default;
        IsExplodeAvailable = false;
    }

    public override bool Explode(Action? onComplete, bool showItemExplodeAnim)
    {
        RemoveFXLight();
        RemoveExternal();
        onComplete?.Invoke();
        return false;
    }
}

/// <summary>Its rules are in a script, which keeps its own item for each of these pieces.</summary>
public class SandClockItemView : SpecialItemView
{
    private readonly LuaTable? _itemMgrClass;
    private readonly LuaTable? Table;

    public SandClockItemView()
    {
        _itemMgrClass = LuaEnvManager.GetInstance()?.RequireAndGetLocalTable("Game/Item/ItemManager");
        Table = _itemMgrClass?.CallStaticFunc<int, LuaTable>("CreateItem", (int)ItemType.SandClock);
    }

    public override void SimpleInit()
    {
        base.SimpleInit();
        Tell("SimpleInitItem");
    }

    public override void Init(CellView? cell, ItemType itemType, ColorType colorType, Direction direction)
    {
        base.Init(cell, itemType, colorType, direction);
        Tell("InitItem");
    }

    public override void ResetItem()
    {
        base.ResetItem();
        Tell("ResetItem");
    }

    public override bool Explode(Action? onComplete, bool showItemExplodeAnim)
    {
        _levelPresenter?.SetDataToDict("IsSandClockExploded", "true");
        return base.Explode(onComplete, showItemExplodeAnim);
    }

    public override void Dispose()
    {
        Tell("ReleaseItem");
        Table?.Dispose();
        _itemMgrClass?.Dispose();
        base.Dispose();
    }

    private void Tell(string function)
    {
        if (Table != null)
            _itemMgrClass?.CallStaticAction(function, Table);
    }
}
