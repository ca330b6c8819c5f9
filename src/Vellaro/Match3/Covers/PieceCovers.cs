/*
 * Handles the covers that sit on a piece, which come in two kinds. A shell takes the hit itself:
 * its Explode counts Deduction down, detaches the cover from the piece at zero, and returns the
 * piece to its normal state after a delay, before the visuals go. A loose cover takes no hit and
 * signals OnExplodeCover when it explodes with its piece. Subclasses add animations, and
 * VineCoverView raises the same signal through the OnBroken hook.
 */
namespace Vellaro.Match3;

/// <summary>Covers that take one blast in place of their piece, and are gone after it.</summary>
public abstract class ShellCoverView : CoverView
{
    private const float LeaveSeconds = 0.4f;

    protected ClipPlayer? _anim;

    /// <summary>How many more blasts it can take.</summary>
    public int Deduction = 1;

    public override void Init(ItemView item)
    {
        base.Init(item);
        Deduction = 1;
        _anim = GetComponent<ClipPlayer>();
    }

    /// <summary>
    /// True until the hit is used up. After one blast Deduction goes from 1 to 0, so this turns
    /// false while the visuals are still on screen.
    /// </summary>
    public override bool CanCoverExplode() => Deduction != 0;

    public override void Explode(Action? onComplete)
    {
        base.Explode(onComplete);
        // The delayed steps below need the piece after the cover has been detached from it, so it
        // is kept here. The cover must be on a piece when this is called.
        var item = Item!;
        Deduction--;
        _anim.OrNone()?.Play("Explode");
        // Runs before the cover is detached below, so listeners are called ahead of that step.
        OnBroken(item);
        SignalBus.OnPlayAudio?.Invoke("VS_mixer_vine");
        // Detaches at once, not after the delay, so the piece counts as uncovered while the break
        // is still playing.
        if (Deduction < 1)
            item.Cover = null;
        TansyTools.Instance.DOLateExec(Config.ItemExplodeDelay, () =>
        {
            // Removes lights that were still arriving when the cover broke.
            item.RemoveExternal();
            item.RemoveFXLight();
            item.PlayAnim("Idle");
            // The piece may have left its cell during the delay.
            if (item.Cell != null)
                item.Cell.LockCount = 0;
            item.ItemState = ItemState.Normal;
            onComplete?.Invoke();
            // A second wait lets the broken cover finish on top; only then does the piece get its
            // usual drawing order back and the view go.
            TansyTools.Instance.DOLateExec(LeaveSeconds, () =>
            {
                item.SetOrderDefault();
                BattleResourceLoader.Instance.RemoveCover(this);
            });
        });
    }

    protected virtual void OnBroken(ItemView item) { }
}

/// <summary>Surrounds a special piece. Freeing the piece scores.</summary>
public class VineCoverView : ShellCoverView
{
    public override void Init(ItemView item)
    {
        base.Init(item);
        // Any other piece keeps the cover type that was set before.
        CoverType = item.ItemType switch
        {
            ItemType.Bomb => CoverType.VineBomb,
            ItemType.HRocket => CoverType.VineRocketH,
            ItemType.VRocket => CoverType.VineRocketV,
            ItemType.Lightning => CoverType.VineLightning,
            _ => CoverType,
        };
    }

    protected override void OnBroken(ItemView item) => SignalBus.OnExplodeCover?.Invoke(item);
}

public class BubbleCoverView : ShellCoverView
{
    [Field] public List<SpriteRenderer> sprites = [];
    [Field] public List<Renderer> particles = [];

    public override void Init(ItemView item)
    {
        // Must come first, because it finds the player that PlayAnim uses; without one, PlayAnim
        // does nothing.
        base.Init(item);
        PlayAnim("Default");
    }

    /// <summary>
    /// Looks the player up again and stores it, so later PlayAnim calls use the one returned here.
    /// </summary>
    public ClipPlayer? GetAnimComponent() => _anim = GetComponent<ClipPlayer>();
    public void PlayAnim(string animName) => _anim.OrNone()?.Play(animName);

    public void SetCoverEffectOrder(int order)
    {
        foreach (var part in sprites.Concat(particles))
            part.SortingOrder = order + 1;
    }
}

/// <summary>Covers that disappear with their piece. The chain reaction handles what they add to its explosion.</summary>
public abstract class LooseCoverView : CoverView
{
    public override bool CanBecomeTargetCell => true;
    public override bool CanCoverExplode() => false;

    public override void Explode(Action? onComplete)
    {
        base.Explode(onComplete);
        // Without a piece there is nothing to signal, but the callback below still runs.
        if (Item != null)
            SignalBus.OnExplodeCover?.Invoke(Item);
        onComplete?.Invoke();
    }
}

public class SonicCoverView : LooseCoverView
{
    public override void Explode(Action? onComplete)
    {
        // Started before the base call, so the clip is already playing when the signal and the
        // callback go out.
        GetComponent<ClipPlayer>()?.Play("Explode");
        base.Explode(onComplete);
    }
}

public class DogBoneCoverView : LooseCoverView
{
    [Field] private Animator? _anim;

    public void PlayAnim(string name) => _anim.OrNone()?.SetTrigger(name);
}

public class DustCoverView : LooseCoverView;
public class PotionCoverView : LooseCoverView;
