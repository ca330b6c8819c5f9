using System.Text;

namespace Vellaro.Match3.Views;

/// <summary>Asks for a new name.</summary>
public class UIChangeNickName : MonoBase
{
    private const double SecondsToClose = 0.3;

    [Field] public Button? CloseBtn, OkBtn;
    [Field] public Label? TitleText;
    [Field] public InputField? ChangeNameInputField;
    [Field] public SceneObject? ChangeNameView;
    [Field] public ClipPlayer? _Bgview;

    /// <summary>The reason for the change, set by the caller.</summary>
    public int _changeType;

    public override void Init() => UIExpView.OnClick(CloseBtn, Close);

    public void Init(int changeNameType)
    {
        _changeType = changeNameType;
        Open();
    }

    public override void Open()
    {
        SignalBus.OnPlayAudio?.Invoke(Defines.Audio.AL_switch);
        base.Open();
        _Bgview.OrNone()?.Play("Default");
        AddPopupOpenedRecord();
    }

    public override void Close()
    {
        _Bgview.OrNone()?.Play("Close");
        OnRemovePopupOpenedRecord();
        TansyTools.Instance.DOLateExec((float)SecondsToClose, Object, () =>
        {
            base.Close();
            EngineObject.Destroy(Object);
        });
    }

    public override bool MobileBackDismiss()
    {
        SignalBus.OnPlayAudio?.Invoke(Defines.Audio.AL_Normal_Click);
        Close();
        return true;
    }

    /// <summary>Left for scripts to implement.</summary>
    public void RecSuccessfully() { }

    /// <summary>Non-ASCII characters and question marks count twice.</summary>
    public int GetLength(string? text) => (text ?? "").EnumerateRunes().Sum(rune => rune.IsAscii && rune != new Rune('?') ? 1 : 2);
}
