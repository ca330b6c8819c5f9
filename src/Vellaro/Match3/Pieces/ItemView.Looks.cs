/*
 * Plays a piece's animations and manages what is attached to it. PlayAnim starts a routine that
 * sets an animator trigger and clears it two frames later, while ResetAnimator clears the triggers
 * listed in Movements. Parts of other effects are gathered under one child named "External", so
 * RemoveExternal can destroy them together. Covers go back through the resource loader, but lights
 * are destroyed directly.
 */
using System.Collections;

namespace Vellaro.Match3;

/// <summary>A piece's movements and attachments: covers, lights, and parts of other effects.</summary>
public partial class ItemView
{
    /// <summary>
    /// ResetAnimator clears just these triggers; one that is missing here would stay set through a
    /// reset.
    /// </summary>
    private static readonly string[] Movements =
    [
        "Create", "Fall", "Explode", "PreExplode", "Idle", "Showup", "Merge", "Disappear", "Compress", "Amplify", "FinalShowup",
        "LionHide", "ModeLionHide",
    ];

    public virtual void PlayAnim(string trigger)
    {
        if (IsShown)
            CtAnim = Routines.Start(IEPlayAnim(trigger), transform!.Object);
    }

    public void StopAnim()
    {
        if (!IsShown)
            return;
        CtAnim?.Stop();
        if (Animator.Alive())
            Animator.Enabled = false;
    }

    public void PlayDropped()
    {
        CtAnim?.Stop();
        PlayAnim("Fall");
    }

    public void ResetAnimator()
    {
        if (!Animator.Alive() || transform is not { Exists: true })
            return;
        Animator.Speed = 1f;
        foreach (var movement in Movements)
            Animator.ResetTrigger(movement);
        // Triggers are cleared on a hidden piece too, but the jump to the default state needs an
        // active object and an enabled animator.
        if (IsShown && Animator.Enabled)
            Animator.Play("Default");
    }

    public void ResetTrigger(string name)
    {
        if (Animator is { Exists: true, Enabled: true })
            Animator.ResetTrigger(name);
    }

    public void CreateExternal(params Transform?[] transforms)
    {
        Attach(transforms);
        HasExternal = true;
    }

    public void CreateExternal2(params Transform?[] transforms)
    {
        Attach(transforms);
        HasExternal2 = true;
    }

    public void RemoveExternal()
    {
        // Both flags stand for the same "External" child, so removing it takes the parts of both
        // kinds, and the search is skipped when neither is set.
        if (HasExternal || HasExternal2)
            EngineObject.DestroyNow(transform.OrNone()?.Find("External")?.Object);
        (HasExternal, HasExternal2) = (false, false);
    }

    public void RemoveExternalImmediate() => RemoveExternal();

    public void RemoveFXLight()
    {
        EngineObject.DestroyNow(FXCommonLight);
        EngineObject.DestroyNow(FXParticleLight);
        (FXCommonLight, FXParticleLight) = (null, null);
    }

    public void RemoveCover()
    {
        // A vine can outlive its link to the piece.
        var cover = Cover ?? SpriteImage.OrNone()?.Object.GetComponentInChildren<VineCoverView>(true);
        // The link is cut before the loader gets the cover, so HaveCover and IsExplodeCover
        // already answer false during the removal.
        Cover = null;
        if (cover.Alive())
            BattleResourceLoader.Instance.RemoveCover(cover);
    }

    public bool IsExplodeCover() => Cover.OrNone()?.CanCoverExplode() == true;
    public bool HaveCover(CoverType coverType) => Cover?.CoverType == coverType;
    /// <summary>
    /// Relies on the vine types being consecutive in CoverType.
    /// </summary>
    public bool HaveCoverVine() => Cover?.CoverType is >= CoverType.VineRocketH and <= CoverType.VineLightning;
    public bool HaveCoverBubble() => Cover?.CoverType is CoverType.BubbleB or CoverType.BubbleR;

    private void Attach(Transform?[] parts)
    {
        if (transform is not { Exists: true })
            return;
        // Later calls reuse the child made by the first one. Missing parts are skipped.
        var external = transform.Find("External") ?? new SceneObject("External", transform).Transform;
        foreach (var part in parts)
            part.OrNone()?.SetParent(external);
    }

    private IEnumerator IEPlayAnim(string trigger)
    {
        if (!Animator.Alive())
            yield break;
        Animator.Enabled = true;
        if (!Animator.HasParameter(trigger))
            yield break;
        Animator.SetTrigger(trigger);
        // The trigger gets two frames to take effect and is then cleared, so that it can't fire
        // later from another state. The animator may be gone by then.
        yield return null;
        yield return null;
        if (Animator.Alive())
            Animator.ResetTrigger(trigger);
    }
}
