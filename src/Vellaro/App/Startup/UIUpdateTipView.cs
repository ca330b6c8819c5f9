using System.Text.Json.Nodes;
using Vellaro.Extensions;

namespace Vellaro.Match3.Views;

/// <summary>The start-up's dialog with up to two buttons, the left one red and the right one green. Its texts come with the
/// program.</summary>
public class UIUpdateTipView : Component
{
    private const string Opening = "Default";
    private const string Closing = "Close";
    private const float Kilo = 1024f;

    [Field] private ClipPlayer? _windowAnim;
    [Field] private Label? _titleText;
    [Field] private Label? _contentText;
    [Field] private UIRect? _btnParent;
    [Field] private Button? _leftBtn;
    [Field] private Label? _leftBtnText;
    [Field] private Button? _rightBtn;
    [Field] private Label? _rightBtnText;

    private UpdateTipType _openType;
    private Action? _redCallback, _greenCallback;
    private bool _isRedAutoClose = true, _isGreenAutoClose = true;
    private JsonNode? _curLocalizationJToken;
    private int _openings;

    public void Init()
    {
        Transform.SetAsLastSibling();
        _openType = UpdateTipType.None;
        Rebind(_leftBtn, () => Press(_redCallback, _isRedAutoClose));
        Rebind(_rightBtn, () => Press(_greenCallback, _isGreenAutoClose && _openType != UpdateTipType.UpdateApp));
        _curLocalizationJToken = StartTexts.Current;
    }

    public void Open(UpdateTipType openType, long resourceSize, Action? redBtnCallback, Action? greenBtnCallback, bool isRedAutoClose,
        bool isGreenAutoClose)
    {
        _openType = openType;
        Open(redBtnCallback, greenBtnCallback, isRedAutoClose, isGreenAutoClose);
        switch (openType)
        {
            case UpdateTipType.NetError:
                Show("TitleNetError", Text("ContentNetError"), "", "Retry");
                break;
            case UpdateTipType.UpdateApp:
                Show("TitleUpdateApp", Text("ContentUpdateApp"), "", "TextUpdateAppBtn");
                _greenCallback = OpenStorePage;
                break;
            case UpdateTipType.UpdateAppCN:
                SetTitleAndContent("版本更新", App.IsOnCarrierNetwork
                    ? $"您当前为非Wifi网络环境，预计更新大小为{resourceSize / Kilo / Kilo:0.00}MB, 是否要更新？" : "有新版本可安装");
                SetLeftAndRightButtonText("退出", "更新");
                break;
            case UpdateTipType.CatalogError:
                Show("Notice", Text("ContentHotFixInitError"), "", "Ok");
                _greenCallback = App.Quit;
                break;
            case UpdateTipType.NotWifi:
                Show("Notice", SizeQuestion(resourceSize), "Cancel", "Ok");
                _redCallback = App.Quit;
                break;
            case UpdateTipType.ResourceUpdateError:
                Show("Notice", Text("UpdateResError"), "", "Retry");
                break;
            case UpdateTipType.CatalogFileError:
                Show("Notice", Text("ContentCatalogError"), "", "Ok");
                _greenCallback = App.Quit;
                break;
        }
    }

    /// <summary>Keeps the current texts.</summary>
    public void Open(Action? redBtnCallback, Action? greenBtnCallback, bool isRedAutoClose, bool isGreenAutoClose)
    {
        _openings++;
        (_redCallback, _greenCallback) = (redBtnCallback, greenBtnCallback);
        (_isRedAutoClose, _isGreenAutoClose) = (isRedAutoClose, isGreenAutoClose);
        Object.SetActive(true);
        _windowAnim.OrNone()?.Stop();
        _windowAnim.OrNone()?.Play(Opening);
    }

    public void SetTitleAndContent(string title, string content)
    {
        _titleText?.Text = title;
        _contentText?.Text = content;
    }

    public void SetLeftAndRightButtonText(string leftText, string rightText)
    {
        SetButton(_leftBtn, _leftBtnText, leftText);
        SetButton(_rightBtn, _rightBtnText, rightText);
        Layout.RebuildNow(_btnParent.OrNone());
    }

    public string GetLocalizationStr(string key) => StartTexts.Find(_curLocalizationJToken, key);

    /// <summary>Desktops have no store app, so this opens the web page.</summary>
    public void ToHuaweiMarket(string appPkg, string marketPkg) => OpenStorePage();

    protected override void OnDestroyed()
    {
        (_redCallback, _greenCallback) = (null, null);
        _leftBtn?.RemoveAllListeners();
        _rightBtn?.RemoveAllListeners();
    }

    /// <summary>A callback that opens the dialog again keeps it open.</summary>
    private void Press(Action? callback, bool closes)
    {
        var opening = _openings;
        callback?.Invoke();
        if (!closes || opening != _openings)
            return;
        // The buttons can still be pressed while the dialog fades.
        (_redCallback, _greenCallback) = (null, null);
        _windowAnim.OrNone()?.Play(Closing);
    }

    /// <summary>If no browser opens, the player can read the address.</summary>
    private void OpenStorePage()
    {
        var page = VLBuildSettings.StorePage;
        if (!App.OpenAddress(page))
            SetTitleAndContent(Text("TitleUpdateApp"), $"{Text("ContentUpdateApp")}\n{page}");
    }

    private string SizeQuestion(long bytes)
    {
        var megabytes = bytes / Kilo / Kilo;
        var size = megabytes >= 1f ? LocalNumbers.Decimal(megabytes, 2) + " MB"
            : LocalNumbers.Decimal(bytes / Kilo, 2) + " KB";
        try
        {
            return string.Format(Text("ContentHotFixNetState"), size);
        }
        catch (FormatException)
        {
            return $"You are currently in a non-Wifi network environment, and the update resource size is {size}. Do you still want to update?";
        }
    }

    private string Text(string key) => GetLocalizationStr(key);

    private void Show(string titleKey, string content, string leftKey, string rightKey)
    {
        SetTitleAndContent(Text(titleKey), content);
        SetLeftAndRightButtonText(leftKey == "" ? "" : Text(leftKey), Text(rightKey));
    }

    private static void SetButton(Button? button, Label? label, string text)
    {
        label?.Text = text;
        button?.Object.SetActive(text != "");
    }

    private static void Rebind(Button? button, Action onClick)
    {
        button?.RemoveAllListeners();
        button?.Clicked += onClick;
    }
}
