namespace Vellaro.Match3.Views;

/// <summary>The common interface of a character's animated figures. The base class does nothing.</summary>
public class RoleSpine : Component
{
    public virtual void SetColor(Color colour) { }
    public virtual void SetUIScale(Vector3 scale) { }
    public virtual void SetOrder(int order, Canvas? canvas) { }
    public virtual void PlayAnim(string anim, bool isLoop) { }
    public virtual void ForcePlayAnim(string anim) { }
    public virtual void PauseAnim() { }
    public virtual void ContinueAnim() { }
    public virtual float GetAnimationDuration(string name) => 0f;
    public virtual float GetAnimationClipDuration(string name) => 0f;
}

/// <summary>A figure in the world, driven by an animator's triggers and states.</summary>
public class RoleSpineAnimator : RoleSpine
{
    /// <summary>World figures are authored in UI units.</summary>
    private const float WorldScale = 100f;

    private Animator? _anim;
    private Action? _startAction;

    private Animator? Anim => Exists ? _anim.OrNone() : null;

    public void SetStartAction(Action? startAction) => _startAction = startAction;

    public override void PlayAnim(string anim, bool isLoop) => Anim?.SetTrigger(anim);

    public override void ForcePlayAnim(string anim)
    {
        Anim?.ResetAllTriggers();
        Anim?.Play(anim);
    }

    public override void PauseAnim() => SetSpeed(0f);
    public override void ContinueAnim() => SetSpeed(1f);

    public override void SetColor(Color colour)
    {
        foreach (var renderer in Renderers())
            renderer.Color = colour;
    }

    public override void SetUIScale(Vector3 scale)
    {
        if (Exists)
            Transform.LocalScale = scale * WorldScale;
    }

    /// <summary>The parts keep their relative order.</summary>
    public override void SetOrder(int order, Canvas? canvas)
    {
        var renderers = Renderers();
        if (renderers.Count == 0)
            return;
        var lift = order - renderers.Min(r => r.SortingOrder);
        foreach (var renderer in renderers)
            renderer.SortingOrder += lift;
    }

    public override float GetAnimationDuration(string name) => Anim?.Length(name) ?? 0f;
    public override float GetAnimationClipDuration(string clipName) => string.IsNullOrEmpty(clipName) ? 0f : Anim?.Length(clipName) ?? 0f;
    public float GetAnimationStateDuration(string name) => GetAnimationClipDuration(name);

    protected override void OnCreated()
    {
        _anim = GetComponent<Animator>();
        _anim?.Rebind();
    }

    protected override void OnStarted()
    {
        Guard.Run(_startAction);
        _startAction = null;
        foreach (var renderer in Renderers().OfType<SpriteRenderer>())
            renderer.MaskInteraction = MaskInteraction.VisibleOutside;
    }

    private List<Renderer> Renderers() => Exists ? Object.GetComponentsInChildren<Renderer>(true) : [];

    private void SetSpeed(float speed)
    {
        if (Anim is { } anim)
            anim.Speed = speed;
    }
}
