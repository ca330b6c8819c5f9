namespace Vellaro.Match3.Views;

/// <summary>A step on the season path, with its free prize and its pass prize.</summary>
public class UISeasonPassIteamPrize : MonoBase
{
    /// <summary>The pass's own prize, which has a separate picture.</summary>
    private const int Privilege = 16;

    [Field] public SceneObject? _firstmage, _IndexImage, _payprivilegeimage;
    [Field] public Label? _IndexText, _freeText, _payText;
    [Field] public Image? _freemage, _payImage;
    [Field] public UIPropPrizeView? _freeProp, _payProp;
    [Field] public UIExpressionItemBase? _expressionItem;

    public List<SceneObject> objs = [];

    /// <summary>The first step has a mark instead of a number.</summary>
    public void SetIndex(int index)
    {
        _firstmage.OrNone()?.SetActive(index == 1);
        _IndexImage.OrNone()?.SetActive(index != 1);
        if (_IndexText.Alive())
            _IndexText.Text = $"{index - 1}";
    }

    public void SetPrize(RewardListItem Freedata, RewardListItem PayData)
    {
        objs.ForEach(emote => EngineObject.Destroy(emote));
        objs.Clear();
        Show(Freedata, _freemage, _freeProp, _freeText);
        _payprivilegeimage.OrNone()?.SetActive(PayData.id == Privilege);
        Show(PayData, _payImage, _payProp, _payText);
        if (PayData.id != Privilege)
            return;
        _payImage.OrNone()?.Object.SetActive(false);
        _payText.OrNone()?.Object.SetActive(false);
    }

    private void Show(RewardListItem prize, Image? image, UIPropPrizeView? perk, Label? words)
    {
        if (!image.Alive() || ConfigResourceLoader.Instance.GetIdConfig(prize.id) is not { } item)
            return;
        var kind = Match3Util.GetIdType(prize.id);
        var isPerk = kind == IdType.Perks && perk.Alive();
        image.Object.SetActive(!isPerk);
        image.Enabled = kind != IdType.Expression;
        perk.OrNone()?.Object.SetActive(isPerk);
        if (isPerk)
            perk!.Init(item, prize.count, false);
        else if (kind != IdType.Expression)
            PrizePicture.Load(image, item, prize.count);
        else if (PrizePicture.Emote(_expressionItem, prize.id, image.Transform) is { } emote)
            objs.Add(emote);
        if (!words.Alive())
            return;
        words.Object.SetActive(kind != IdType.Expression);
        words.Text = kind switch
        {
            IdType.CardSkin => TansyTools.Instance.GetLocalizedString("shop.item.skin.title"),
            IdType.Firetime when prize.count > 1 => $"{PrizePicture.FireWords(item)} x{prize.count}",
            _ => PrizePicture.FireWords(item) ?? $"x{prize.count}",
        };
    }
}

/// <summary>Slides up from below to preview a prize further along; pressing it goes there.</summary>
public class UISeasonPassDownPopView : MonoBase
{
    private const float Below = -300f, SecondsDown = 0.2f, SecondsUp = 0.5f;

    [Field] public UIRect? _uIDownPopBg;
    [Field] public Image? _uIPrizeImage;
    [Field] public Label? _uIPrizeText, _skinText;
    [Field] public Button? _uIpopbutton;
    [Field] public UIExpressionItemBase? _expressionItem;

    public RewardListItem? rewardListItem;
    public Action<int>? OnclickPopPrize;
    public SceneObject? _expressionImgObj;
    public Tween? TwChangePrize, Movetween, showtween;

    public override void Init()
    {
        base.Init();
        _uIpopbutton!.RemoveAllListeners();
        _uIpopbutton.Clicked += () =>
        {
            SignalBus.OnPlayAudio?.Invoke("AL_Normal_Click");
            if (rewardListItem != null)
                OnclickPopPrize?.Invoke(rewardListItem.level);
        };
    }

    public void ChangePrize(RewardListItem Freedata)
    {
        if (_expressionImgObj.Alive())
            EngineObject.Destroy(_expressionImgObj);
        (rewardListItem, _expressionImgObj) = (Freedata, null);
        if (ConfigResourceLoader.Instance.GetIdConfig(Freedata.id) is not { } item)
            return;
        var kind = Match3Util.GetIdType(Freedata.id);
        _uIPrizeImage!.Enabled = kind != IdType.Expression;
        if (kind == IdType.Expression)
            _expressionImgObj = PrizePicture.Emote(_expressionItem, Freedata.id, _uIPrizeImage.Transform);
        else
            PrizePicture.Load(_uIPrizeImage, item, Freedata.count);
        if (_skinText.Alive())
        {
            _skinText.Object.SetActive(kind == IdType.CardSkin);
            _skinText.Text = TansyTools.Instance.GetLocalizedString("shop.item.skin.title");
        }
        _uIPrizeText!.Text = TansyTools.Instance.Say("season.tier", Freedata.level, TansyTools.Instance.GetLocalizedString(item.localizeKey ?? ""));
        ClosePrize();
        Movetween?.OnComplete(ShowPrize);
    }

    public void ShowPrize()
    {
        if (_uIPrizeImage!.Sprite != null || _expressionImgObj.Alive())
            showtween = _uIDownPopBg!.AnchorTo(Vector2.Zero, SecondsUp);
    }

    public void ClosePrize()
    {
        showtween?.Kill();
        Movetween?.Kill();
        Movetween = _uIDownPopBg!.AnchorTo(new Vector2(0f, Below), SecondsDown);
    }

    protected override void OnDisabled()
    {
        Movetween?.Kill();
        showtween?.Kill();
        base.OnDisabled();
    }
}

/// <summary>The page, which scrolls a little along with the list of steps on it.</summary>
public class UISeasonPassParentScrollRect : Orrin.ScrollView
{
    private const float More = 50f, MostWay = 500f;

    private float a;

    public UISeasonPassChildScrollRect? uISeasonPassChildScrollRect;
    public Orrin.ScrollView rect => this;

    public override void OnPointer(PointerSignal signal, PointerEvent e)
    {
        if (signal == PointerSignal.DragBegin)
            a = e.Position.Y;
        if (signal == PointerSignal.Drag && !MayMove(e))
            return;
        base.OnPointer(signal, e);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        uISeasonPassChildScrollRect = Object.GetComponentInChildren<UISeasonPassChildScrollRect>(true);
        if (Content is { } content)
            content.Height = (MainPageController.Instance.OrNone()?.CanvasRtsfm?.Height ?? Screen.Height) + More;
    }

    private bool MayMove(PointerEvent e) =>
        a - e.Position.Y <= MostWay && (e.Delta.Y <= 0f || Content is { } content && content.AnchoredPosition.Y < content.Height);
}

/// <summary>The list of steps. The page scrolls along on forward drags, and on backward drags past the start.</summary>
public class UISeasonPassChildScrollRect : Orrin.ScrollView
{
    public UISeasonPassParentScrollRect? uISeasonPassParentScrollRect;
    public float a;
    public Orrin.ScrollView rect => this;

    public override void OnPointer(PointerSignal signal, PointerEvent e)
    {
        if (signal == PointerSignal.DragBegin)
            a = e.Position.Y;
        var isAlong = signal switch
        {
            PointerSignal.Scroll => false,
            PointerSignal.Drag => e.Delta.Y > 0f || Content is { AnchoredPosition.Y: < 0f },
            _ => true,
        };
        if (isAlong)
            uISeasonPassParentScrollRect.OrNone()?.OnPointer(signal, e);
        base.OnPointer(signal, e);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        uISeasonPassParentScrollRect = Transform.Parent?.Object.GetComponentInParent<UISeasonPassParentScrollRect>();
    }
}

/// <summary>A panel that closes with an animation, which calls back when it ends.</summary>
public abstract class LeavingPanel : Component
{
    [Field] public Animator? _animator;

    public abstract void finishExit();

    protected void Leave(string trigger)
    {
        _animator!.SetTrigger(trigger);
        _animator.SetTrigger("set");
    }

    protected override void OnStarted()
    {
        _animator = _animator.OrNone() ?? GetComponent<Animator>();
        _animator?.EventFired += e =>
        {
            if (e.Function == nameof(finishExit))
                finishExit();
        };
    }
}

/// <summary>What the pass offers, shown before buying it.</summary>
public class UISeasonPassBuypnlAnim : LeavingPanel
{
    public Action? OnCloseBuy;

    public void closeView() => Leave("out");
    public override void finishExit() => OnCloseBuy?.Invoke();
}

/// <summary>One of the items the pass offers.</summary>
public class SeasonPassGiftItem : MonoBase
{
    [Field] public UICardView? _cardview;
    [Field] public Image? _prizeImg;
    [Field] public Label? _prizetext;
    [Field] public UIExpressionItemBase? _expressionItem;
    [Field] public UIClickInfoView? _uIClickInfoView;
    [Field] public Button? _uIClick;

    public Action? OnClickInfo;

    public void Init(RewardListItem rewardListItem) => CallLua("Init", rewardListItem);
    public void HideInfo() => CallLua("HideInfo");
}
