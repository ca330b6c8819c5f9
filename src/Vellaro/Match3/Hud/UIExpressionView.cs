namespace Vellaro.Match3.Views;

/// <summary>The panel for sending emotes, run by its script.</summary>
public class UIExpressionView : MonoBase
{
    [Field] public Button? _chioseExpBtn;
    [Field] public Button? _forbiddenBtn;
    [Field] public Button? _allowedBtn;
    [Field] public Button? _closeChioseBtn;
    [Field] public Transform? _ExpImgParent;
    [Field] public Transform? _ExpTextParent;

    public override void Init() => CallLua("Init");
    public void SetExpressionBtnRtsfm(Vector3 pos) => CallLua("SetExpressionBtnRtsfm", pos);
}

public class UIExpressionItemBase : MonoBase
{
    protected ExpressionConfig? _expressionConfig;

    /// <summary>Called with the emote's id when it is tapped.</summary>
    public Action<int>? OnclickExpItem;

    public virtual void Init(ExpressionConfig expressionConfig) { }

    protected void ReportTaps(Button? button)
    {
        if (button.Alive())
            button.Clicked += () => OnclickExpItem?.Invoke(_expressionConfig!.id);
    }
}

public class UIExpressionImgItem : UIExpressionItemBase
{
    /// <summary>A still picture that cannot be sent.</summary>
    private const int StillEmote = 900;

    [Field] private Image _chioseExpressionImg = null!;
    [Field] private Button? _chioseThisBtn;

    public override void Init(ExpressionConfig expressionConfig)
    {
        _expressionConfig = expressionConfig;
        var loader = ConfigResourceLoader.Instance;
        var isStill = expressionConfig.id == StillEmote;
        if (!string.IsNullOrEmpty(expressionConfig.icon))
        {
            if (isStill)
            {
                _chioseExpressionImg.Sprite = loader.GetDefaultImage(expressionConfig.icon);
                _chioseExpressionImg.Rect!.AnchoredPosition = new Vector2(0f, 9f);
            }
            _chioseExpressionImg.SetNativeSize();
        }
        if (isStill)
            return;
        _chioseExpressionImg.Enabled = false;
        loader.GetExpressionSpine(expressionConfig.id, _chioseExpressionImg.Transform);
        ReportTaps(_chioseThisBtn);
    }
}

public class UIExpressionTextItem : UIExpressionItemBase
{
    [Field] private Label _chioseExpressionText = null!;
    [Field] private Button? _chioseThisBtn;

    public override void Init(ExpressionConfig expressionConfig)
    {
        _expressionConfig = expressionConfig;
        var key = ConfigResourceLoader.Instance.GetIdConfig(expressionConfig.id)?.localizeKey;
        var text = string.IsNullOrEmpty(key) ? "" : TansyTools.Instance.GetLocalizedString(key);
        _chioseExpressionText.Text = string.IsNullOrEmpty(text) ? expressionConfig.info ?? "" : text;
        ReportTaps(_chioseThisBtn);
    }
}
