using Vellaro.Extensions;

namespace Vellaro.Match3.Views;

/// <summary>Announces a newer version of the game.</summary>
public class UIVersionView : MonoBase
{
    private const float SecondsToLeave = 0.4f;

    [Field] private Button? _updateBtn;
    private ClipPlayer? _anim;

    public override void Init()
    {
        base.Init();
        _anim = GetComponent<ClipPlayer>();
        UIExpView.OnClick(_updateBtn, () =>
        {
            SignalBus.OnLogFront?.Invoke("1008");
            App.OpenAddress(VLBuildSettings.StorePage);
        });
    }

    public override void Open()
    {
        base.Open();
        _anim.OrNone()?.Play("Default");
    }

    public override void Close()
    {
        OnRemovePopupOpenedRecord();
        _anim.OrNone()?.Play("Close");
        TansyTools.Instance.DOLateExec(SecondsToLeave, () => EngineObject.Destroy(Object));
    }
}
