namespace Vellaro.Match3;

/// <summary>Pieces drawn as a small animated figure on top of their sprite.</summary>
public abstract class CreatureItemView : SpecialItemView
{
    protected Animator? _animator;
    protected Renderer? _meshRenderer;

    public override void Awake(Transform transform)
    {
        Bind(transform, null);
        var figure = FirstChild(SpriteImage?.Transform);
        (_animator, _meshRenderer) = (figure?.Object.GetComponent<Animator>(), figure?.Object.GetComponent<Renderer>());
    }

    public void SetTrigger(string name) => _animator.OrNone()?.SetTrigger(name);

    public override void SetOrder(int order)
    {
        base.SetOrder(order);
        OrderParts(order, (_meshRenderer, 0));
    }
}

/// <summary>Merges with any other piece; explodes without the usual mark.</summary>
public class BatItemView : CreatureItemView
{
    public override void Awake(Transform transform)
    {
        base.Awake(transform);
        SetItemScale(new Vector3(0.7f, 0.7f, 1f));
    }

    public override void Init(CellView? cell, ItemType itemType, ColorType colorType, Direction direction) =>
        base.Init(cell, ItemType.Bat, ColorType.None, direction);

    public void SetItemScale(Vector3 scale)
    {
        if (_animator.Alive())
            _animator.Transform.LocalScale = scale;
    }

    public override void PreExplode(bool showPreExplodeAnim) => Mark(showPreExplodeAnim);

    public override bool Explode(Action? onComplete, bool showItemExplodeAnim)
    {
        if (ItemState is not (ItemState.Normal or ItemState.PreExplode) || CoverTakes(onComplete))
            return false;
        SetTrigger("Bomb");
        return base.Explode(onComplete, showItemExplodeAnim);
    }
}

/// <summary>Leaves its cell when it explodes, but stays visible until its flight has ended.</summary>
public class ButterflyItemView : CreatureItemView
{
    private bool _hasLanded;

    public override void Awake(Transform transform)
    {
        base.Awake(transform);
        SetTrigger("Idle");
    }

    public override void Init(CellView? cell, ItemType itemType, ColorType colorType, Direction direction)
    {
        SetLayer("Default");
        base.Init(cell, ItemType.Butterfly, colorType, direction);
    }

    /// <summary>It passes in front of the panels on its way to the multiplier.</summary>
    public void SetLayer(string layer)
    {
        foreach (var part in transform.OrNone()?.Object.GetComponentsInChildren<Renderer>(true) ?? [])
            part.SortingLayer = layer;
    }

    public override void PreExplode(bool showPreExplodeAnim) => base.PreExplode(false);

    public override bool Explode(Action? onComplete, bool showItemExplodeAnim)
    {
        if (ItemState is not (ItemState.Normal or ItemState.PreExplode) || CoverTakes(onComplete))
            return false;
        MergeCell = null;
        _levelPresenter?.BattleStoredData?.AddSpecialExplode(ItemType);
        TakeOffBoard();
        SignalBus.OnPlayAudioOnce?.Invoke("VS_eliminate", 0.1f);
        TansyTools.Instance.DOLateExec(Config.ItemExplodeDelay, () =>
        {
            RemoveFXLight();
            ForgetOneTurn();
            (HasExternal, ItemState, IsExploding, IsSkillSelected) = (false, ItemState.Normal, false, false);
            if (_hasLanded)
                RealExplode();
            onComplete?.Invoke();
        });
        return true;
    }

    /// <summary>The flight has ended. A butterfly that hasn't exploded yet still belongs to its cell, and is removed later.</summary>
    public void RealExplode()
    {
        _hasLanded = true;
        if (Cell != null || IsExploding)
            return;
        ResetItem();
        RemoveItem();
    }
}

public class DiamondItemView : CreatureItemView
{
    public override void Init(CellView? cell, ItemType itemType, ColorType colorType, Direction direction)
    {
        base.Init(cell, ItemType.Diamond, colorType, direction);
        (_canBeRushedBySeaWave, _canBeChangeColorByCuttlefish) = (false, false);
    }
}

/// <summary>Belongs to its skill, which moves and removes it. Blasts don't affect it.</summary>
public class BombermanItemView : CreatureItemView
{
    public bool IsCreatedBySkill;

    public override void Init(CellView? cell, ItemType itemType, ColorType colorType, Direction direction)
    {
        base.Init(cell, ItemType.Bomberman, ColorType.None, direction);
        (IsCreatedBySkill, IsExplodeAvailable) = (true, false);
    }

    public void ResetOneTurn() => ForgetOneTurn();
    public override void PreExplode(bool showPreExplodeAnim) { }
    public override bool Explode(Action? onComplete, bool showItemExplodeAnim) => true;
}

public class ShieldItemView : SpecialItemView
{
    private SpriteRenderer? _shadow;

    public override void Awake(Transform transform)
    {
        Bind(transform, "149_yellow");
        _shadow = Part<SpriteRenderer>(transform, "149_shadow");
    }

    public override void SetOrder(int order)
    {
        base.SetOrder(order);
        OrderParts(order, (_shadow, -1));
    }
}

/// <summary>Never explodes; it opens when it reaches the bottom row.</summary>
public class ConchItemView : SpecialItemView
{
    private Animator? _animator;

    public override void Awake(Transform transform)
    {
        base.Awake(transform);
        _animator = FirstChild(SpriteImage?.Transform)?.Object.GetComponent<Animator>();
    }

    public override void Init(CellView? cell, ItemType itemType, ColorType colorType, Direction direction)
    {
        base.Init(cell, itemType, ColorType.None, direction);
        _canBeRushedBySeaWave = false;
    }

    public void SetTrigger(string name) => _animator.OrNone()?.SetTrigger(name);

    public override bool Explode(Action? onComplete, bool showItemExplodeAnim)
    {
        RemoveFXLight();
        RemoveExternal();
        onComplete?.Invoke();
        return false;
    }
}

public class CuttlefishItemView : SpecialItemView
{
    private SceneObject? _fxParent;

    public override void Awake(Transform transform)
    {
        base.Awake(transform);
        _fxParent = transform.Find("Fx_ingame_Skill_zhangyu")?.Object;
    }

    public override void Init(CellView? cell, ItemType itemType, ColorType colorType, Direction direction)
    {
        base.Init(cell, itemType, ColorType.Color5, direction);
        _canBeChangeColorByCuttlefish = false;
        Animator = FirstChild(SpriteImage?.Transform)?.Object.GetComponent<Animator>();
        _fxParent?.SetActive(false);
    }

    public void SetTrigger(string name) => PlayAnim(name);

    public void PlayDyeFX()
    {
        _fxParent?.SetActive(false);
        _fxParent?.SetActive(true);
    }
}

public class PufferItemView : SpecialItemView
{
    public override void Init(CellView? cell, ItemType itemType, ColorType colorType, Direction direction)
    {
        base.Init(cell, itemType, ColorType.None, direction);
        Animator = FirstChild(SpriteImage?.Transform)?.Object.GetComponent<Animator>();
    }

    public void SetTrigger(string name) => PlayAnim(name);
    public override void PreExplode(bool showPreExplodeAnim) => base.PreExplode(true);
}
