namespace Vellaro.Match3.Views;

/// <summary>A figure on a UI canvas, which also determines its sorting order.</summary>
public class RoleSpineGraphic : RoleSpine
{
    private Figure? _uiSkeleton;

    public override void SetColor(Color colour) => _uiSkeleton.OrNone()?.SetColor(colour);
    public override void SetUIScale(Vector3 scale) => Transform.LocalScale = scale;
    public override void PlayAnim(string anim, bool isLoop) => _uiSkeleton.OrNone()?.SetAnimation(0, anim, isLoop);
    public override void PauseAnim() => SetTimeScale(0f);
    public override void ContinueAnim() => SetTimeScale(1f);
    public override float GetAnimationDuration(string name) => _uiSkeleton?.FindAnimation(name)?.Length ?? 0f;

    public override float GetAnimationClipDuration(string name) =>
        _uiSkeleton?.Clips.Clips.FirstOrDefault(c => c.Name.Equals(name, StringComparison.OrdinalIgnoreCase))?.Length ?? 0f;

    protected override void OnCreated()
    {
        _uiSkeleton = GetComponent<Figure>();
        if (_uiSkeleton == null)
            return;
        _uiSkeleton.SetToSetupPose();
        _uiSkeleton.ClearTracks();
        _uiSkeleton.SetAnimation(0, "idle", true);
        _uiSkeleton.Completed += OnAnimationComplete;
    }

    private void OnAnimationComplete(int track, string animation)
    {
        if (AnimSpine.ReturnsToIdle.Contains(_uiSkeleton!.Current()))
            PlayAnim("idle", true);
    }

    private void SetTimeScale(float scale)
    {
        if (_uiSkeleton.Alive())
            _uiSkeleton.TimeScale = scale;
    }
}
