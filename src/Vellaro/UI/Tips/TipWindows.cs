using ZEPHEngine.Lua;

namespace Vellaro.Match3.Views;

/// The two-button form of the common tip.
public class OpenParams
{
    public string title = "";
    public string content = "";
    public string btnContent = "";
    public Action? onClick;
    public bool needRightBtn;
    public string rightBtnContent = "";
    public Action? onRightClick;
}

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

/// The same dialog without a script, for the time before there are any.
public class UIMonoTipView : Component
{
    [Field] private Label? _titleText;
    [Field] private Label? _contentText;
    [Field] private Label? _btnText;
    [Field] private Button? _btn;

    public void Open(string title, string content, string btnContent, Action? onClick, bool padding = false)
    {
        SetText(_titleText, title);
        SetText(_contentText, content);
        SetText(_btnText, btnContent);
        if (_contentText.Alive())
            _contentText.Align = padding ? TextAlign.Left : TextAlign.Center;
        if (_btn.Alive())
            _btn.Clicked += () =>
            {
                SignalBus.OnPlayAudio?.Invoke("AL_Normal_Click");
                onClick?.Invoke();
                Close();
            };
        Object.SetActive(true);
    }

    public void Close() => EngineObject.Destroy(Object);

    private static void SetText(Label? label, string text)
    {
        if (label.Alive())
            label.Text = text;
    }
}

/// A line of text that floats up and away.
public class UITextTips : Component
{
    [Field] public Label? _tipText;
    [Field] public ClipPlayer? _sAnim;

    public Tween? TweenTime;

    public void ShowTip(string txt) => Script()?.CallAction("ShowTip", txt);
    public void Close() => Script()?.CallAction("Close");

    private LuaObjectBehaviour? Script()
    {
        var script = GetComponent<LuaObjectBehaviour>();
        script?.InitBinder();
        return script;
    }
}
