namespace Vellaro.Match3.Views;

/// The common dialog; its script fills it.
public class UICommonTipView : MonoBase
{
    [Field] public Label? _titleText;
    [Field] public Label? _contentText;
    [Field] public Label? _btnText;
    [Field] public Button? _btn;
    [Field] public ClipPlayer? _sAnim;

    public bool _isClosing;
    public Action? OnClickRetry;

    public void Open(string title, string content, string btnContent, Action? onClick, bool padding = false)
    {
        if (_contentText.Alive())
            _contentText.Align = padding ? TextAlign.Left : TextAlign.Center;
        CallLua("Open", title, content, btnContent, onClick);
        ListenToBackKey();
    }

    public void OpenWithTwoBtns(OpenParams openParams)
    {
        CallLua("OpenWithTwoBtns", openParams);
        ListenToBackKey();
    }

    /// The key presses the button that does no harm.
    public override bool MobileBackDismiss() => CallLua<bool>("MobileBackDismiss");

    /// Each message has a dialog of its own, which goes with it.
    public override void Close()
    {
        base.Close();
        EngineObject.Destroy(Object);
    }

    /// Without a name: several dialogs may be open.
    private void ListenToBackKey() =>
        MobileTaskManager.Instance.AddRecordWrapper(new PopupWrapper.Builder().SetPopup(this).Build());
}
