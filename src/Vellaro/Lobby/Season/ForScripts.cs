namespace Vellaro.Match3.Views;

// No template uses these, but scripts may.

/// <summary>A step's lock springing open, and its prize bouncing when it can be claimed.</summary>
public class UISeasonPassItemGetAnim : Component
{
    [Field] public Animator? _animator;

    public void Init()
    {
        _animator = _animator.OrNone() ?? GetComponent<Animator>();
        Object.SetActive(false);
    }

    public void PlayunLock()
    {
        Object.SetActive(true);
        Play("show");
    }

    public void PlayJump() => Play("jump");

    private void Play(string state)
    {
        _animator!.SetBool(state, true);
        _animator.SetTrigger("set");
    }
}

public class UISeasonPassinfopnlAnim : LeavingPanel
{
    public void closeView() => Leave("close");
    public override void finishExit() => Object.SetActive(false);
}

/// <summary>A season prize with its name; pressing it explains what it is.</summary>
public class SeasonPrizeView : MonoBase
{
    [Field] public UICardView? _cardView;
    [Field] public SceneObject? _cardParent, _propParent;
    [Field] public Image? _seasonPrizeImage;
    [Field] public Label? _seasonPrizeText;
    [Field] public UIPropPrizeView? _propPrize;
    [Field] public Button? _clickinfoBtn;
    [Field] public UIClickInfoView? _uIClickInfoView;

    public void Init(Commodity commodity)
    {
        var (id, count) = (commodity.id, commodity.count);
        if (ConfigResourceLoader.Instance.GetIdConfig(id) is not { } item)
            return;
        var name = TansyTools.Instance.GetLocalizedString(item.localizeKey ?? "");
        _seasonPrizeText!.Text = count > 1 ? $"x{count} {name}" : name;
        PrizePicture.Explain(_clickinfoBtn, _uIClickInfoView, commodity);
        var (card, kind) = (ConfigResourceLoader.Instance.GetCardConfig(id), Match3Util.GetIdType(id));
        var (isCard, isPerk) = (kind == IdType.Card && card != null, kind == IdType.Perks);
        _cardParent.OrNone()?.SetActive(isCard);
        _propParent.OrNone()?.SetActive(isPerk);
        _seasonPrizeImage!.Object.SetActive(!isCard && !isPerk);
        if (isCard)
            _cardView.OrNone()?.Init(card);
        else if (isPerk)
            _propPrize.OrNone()?.Init(item, count, false);
        else
            PrizePicture.Load(_seasonPrizeImage, item, count);
    }
}

/// <summary>A progress bar in two parts: what has been reached, and what lies ahead.</summary>
public class UISeasonSliderview : MonoBase
{
    [Field] public Image? _postpositionSlider, _preposeSlider;

    public float Sliderval => _preposeSlider?.Rect?.Height ?? 0f;

    public override void Init() => CallLua("Init");
    public void SetPreposeSlider(float sliderVal) => SetHeight(_preposeSlider, sliderVal);
    public void SetPostpositionSlider(float sliderVal) => SetHeight(_postpositionSlider, sliderVal);

    private static void SetHeight(Image? bar, float height)
    {
        if (bar?.Rect is { } rect)
            rect.Height = height;
    }
}

/// <summary>The pictures of one season; its script chooses among them.</summary>
public class HLSeasonAnim : MonoBase
{
    [Field] public Label? _seasonCpuText;
    [Field] public Image? _topImg, _bottomImg, _seasonItemBg, _lightImg, _lightImg2, _titleImg;
    [Field] public List<seasonImage> _seasonImages = [];
}

public class SeaonInfoPanel : MonoBase
{
    public Tween? MoveTween;
}
