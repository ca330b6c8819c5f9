using Vellaro.Match3.Effects;

namespace Vellaro.Match3.Presenters;

/// Effects that stand for themselves.
public partial class FXPresenter
{
    /// The caller takes it away.
    public SceneObject? CreateRotatedBone(Vector3 pos)
    {
        var bone = _battleResourceLoader.CreateFX(FXType.FX_RotatedBone, pos, Vector3.Zero, null);
        if (bone != null)
            bone.Transform.LocalScale = new Vector3(0.75f, 0.75f, 1f);
        return bone;
    }

    public void ShowTimeup(Action? onComplete)
    {
        var banner = _battleResourceLoader.CreateFX(
            _netService.IsSelfTurn() ? FXType.FX_Timeup_Blue : FXType.FX_Timeup_Red, Vector3.Zero, Vector3.Zero, null);
        SignalBus.OnPlayAudio?.Invoke("VS_TimeUp");
        _tansyTools.DOLateExec(1.167f, () =>
        {
            onComplete?.Invoke();
            _battleResourceLoader.RemoveFX(banner);
        });
    }
}
