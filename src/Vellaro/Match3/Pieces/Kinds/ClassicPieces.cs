namespace Vellaro.Match3;

public class ColorItemView : ItemView;

/// <summary>Special pieces that announce themselves with a sound and always show that they are about to explode.</summary>
public abstract class AnnouncedItemView(string sound) : SpecialItemView
{
    public override void PreExplode(bool showPreExplodeAnim)
    {
        if (ItemState == ItemState.Normal)
            SignalBus.OnPlayAudio?.Invoke(sound);
        base.PreExplode(true);
    }
}

public class HRocketItemView() : AnnouncedItemView("VS_rocket");
public class VRocketItemView() : AnnouncedItemView("VS_rocket");

public class BombItemView() : AnnouncedItemView("VS_bomb")
{
    public override bool Explode(Action? onComplete, bool showItemExplodeAnim)
    {
        if (!base.Explode(onComplete, showItemExplodeAnim))
            return false;
        if (_match3Controller?.CameraShaker is { Exists: true } shaker)
        {
            shaker.ShakeCamera();
            shaker.ShakerInstance?.MultiplyMagnitude(0.5f, -1f);
        }
        return true;
    }
}

public class LightningItemView() : AnnouncedItemView("VS_lightning")
{
    private const int FlashOrder = 160;

    public override void PreExplode(bool showPreExplodeAnim)
    {
        base.PreExplode(showPreExplodeAnim);
        SetOrder(FlashOrder);
    }

    public override bool Explode(Action? onComplete, bool showItemExplodeAnim)
    {
        if (!base.Explode(onComplete, showItemExplodeAnim))
            return false;
        _levelPresenter.OrNone()?.FlashWhite(0.1f, 0.6f);
        return true;
    }
}

/// <summary>Lasts one turn; if it is still there afterwards, it becomes a rocket of its colour.</summary>
public class CrossItemView() : AnnouncedItemView("VS_rocket")
{
    public override void Init(CellView? cell, ItemType itemType, ColorType colorType, Direction direction)
    {
        base.Init(cell, itemType, colorType, direction);
        (IsOneTurn, PreItemType, PreColorType) = (true, ItemType.HRocket, colorType);
    }

    public override void ResetItem()
    {
        var (type, colour) = (PreItemType, PreColorType);
        base.ResetItem();
        (IsOneTurn, PreItemType, PreColorType) = (true, type, colour);
    }
}

/// <summary>Leaves a bone on its cell. When the skill ends, the bones fly to new places.</summary>
public class SkullItemView : SpecialItemView
{
    public bool IsCreatedBySkill;

    public override void Init(CellView? cell, ItemType itemType, ColorType colorType, Direction direction)
    {
        base.Init(cell, itemType, colorType, direction);
        IsCreatedBySkill = false;
    }

    public override void PreExplode(bool showPreExplodeAnim)
    {
        base.PreExplode(true);
        TansyTools.Instance.DOLateExec(0.5f, () => SignalBus.OnPlayAudio?.Invoke("Skill_Skeleton_4"));
    }

    public override bool Explode(Action? onComplete, bool showItemExplodeAnim)
    {
        if (Cell != null)
            SignalBus.OnExplodeSkull?.Invoke(Cell);
        SignalBus.OnPlayAudioOnce?.Invoke("Skill_Skeleton_5", 0.2f);
        return base.Explode(onComplete, showItemExplodeAnim);
    }
}

public class MushroomItemView : SpecialItemView
{
    public bool IsCreatedBySkill;

    public override void Awake(Transform transform) => Bind(transform, "ItemSprite/sp_item");

    public override void Init(CellView? cell, ItemType itemType, ColorType colorType, Direction direction)
    {
        base.Init(cell, itemType, colorType, direction);
        IsCreatedBySkill = false;
    }

    public override void PreExplode(bool showPreExplodeAnim) => base.PreExplode(true);
}

/// <summary>A note with lights and sparks around it.</summary>
public class MusicalNoteItemView() : AnnouncedItemView("Skill_Singer_4")
{
    private Renderer? _p1Render, _p2Render, _skillLight, _skillLight2, _glow;
    private SpriteMask? _mask;
    private ClipPlayer? _effectAnimation;
    private Vector3 _glowScale = Vector3.One;

    public override void Awake(Transform transform)
    {
        base.Awake(transform);
        var effect = transform.Find("ItemSprite/effect");
        (_p1Render, _p2Render) = (Part<Renderer>(effect, "Particle1"), Part<Renderer>(effect, "Particle2"));
        (_skillLight, _skillLight2) = (Part<Renderer>(effect, "skill_light"), Part<Renderer>(effect, "skill_light2"));
        (_mask, _glow) = (Part<SpriteMask>(effect, "mask"), Part<Renderer>(effect, "mask/glow1"));
        _effectAnimation = effect?.Object.GetComponent<ClipPlayer>();
        _glowScale = _glow?.Transform.LocalScale ?? Vector3.One;
        _canBeRushedBySeaWave = false;
    }

    public override void Init(CellView? cell, ItemType itemType, ColorType colorType, Direction direction)
    {
        ScaleLights(Vector3.One, _glowScale);
        base.Init(cell, itemType, colorType, direction);
    }

    public override void SetOrder(int order)
    {
        base.SetOrder(order);
        OrderParts(order, (_p1Render, 4), (_p2Render, 4), (_skillLight, 3), (_skillLight2, 3), (_glow, 2));
        if (_mask != null)
            (_mask.FrontOrder, _mask.BackOrder) = (order + 2, order + 2);
    }

    public override void PlayAnim(string trigger)
    {
        if (trigger == "Disappear" && _effectAnimation != null)
        {
            _effectAnimation.Stop();
            ScaleLights(Vector3.Zero, Vector3.Zero);
        }
        base.PlayAnim(trigger);
    }

    /// <summary>The next note to use this object reads its sizes from it.</summary>
    public override void RemoveItem()
    {
        ScaleLights(Vector3.One, _glowScale);
        base.RemoveItem();
    }

    private void ScaleLights(Vector3 lights, Vector3 glow)
    {
        foreach (var (part, scale) in new[] { (_skillLight, lights), (_skillLight2, lights), (_glow, glow) })
            if (part.Alive())
                part.Transform.LocalScale = scale;
    }
}
