using System.Text.Json.Nodes;

namespace Vellaro.Match3.Views;

/// <summary>Shows that the connection is weak while the start-up's requests are retried.</summary>
public class HotUpdateNetTipView : Component
{
    [Field] private Label? _titleText;
    [Field] private Label? _contentText;
    [Field] private Label? _btnText;
    [Field] private Button? _btn;
    [Field] private ClipPlayer? _sAnim;

    private JsonNode? _curLocalizationJToken;
    private bool isOpening;
    private NetTipWindowParams? _handler;

    public Action? OnClose;

    protected override void OnCreated()
    {
        Object.SetActive(false);
        SignalBus.OnOpenNetTipWindow = _handler = (_, _, _, onClose, _) =>
            Open(GetLocalizationStr("TitleNetError"), GetLocalizationStr("ContentNetError"), GetLocalizationStr("ok"), onClose);
    }

    public void Open(string title, string content, string btnContent, Action? onClose)
    {
        if (isOpening)
            return;
        (OnClose, isOpening) = (onClose, true);
        Object.SetActive(true);
        _sAnim.OrNone()?.Play("Default");
        _titleText?.Text = title;
        _contentText?.Text = content;
        _btnText?.Text = btnContent;
        _btn?.Clicked -= OnClickBtn;
        _btn?.Clicked += OnClickBtn;
    }

    public void OnClickBtn()
    {
        var onClose = OnClose;
        OnClose = null;
        isOpening = false;
        _sAnim.OrNone()?.Play("Close");
        Guard.Run(onClose);
    }

    public string GetLocalizationStr(string key) => StartTexts.Find(_curLocalizationJToken ??= StartTexts.Current, key);

    /// <summary>A later view may have taken the slot by now.</summary>
    protected override void OnDestroyed()
    {
        if (SignalBus.OnOpenNetTipWindow == _handler)
            SignalBus.OnOpenNetTipWindow = null;
    }
}
