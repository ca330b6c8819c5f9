namespace Vellaro.Match3.Views;

/// <summary>The common dialog; filled by its script.</summary>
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

    /// <summary>The back key presses the harmless button.</summary>
    public override bool MobileBackDismiss() => CallLua<bool>("MobileBackDismiss");

    /// <summary>Each message has its own dialog, which is destroyed on closing.</summary>
    public override void Close()
    {
        base.Close();
        EngineObject.Destroy(Object);
    }
}
