namespace Vellaro.Match3.Views;

/// <summary>The end of a battle: the two cards face each other, one wins and one dies; then the result is requested.</summary>
public class UIMatchOverTip : Component
{
    private const int TopOrder = 1000;

    [Field] public ClipPlayer? _cardFly;
    [Field] public Image? _selfCardBg_1;
    [Field] public Image? _selfCardBg_2;
    [Field] public Image? _selfCardIcon_1;
    [Field] public Image? _selfCardIcon_2;
    [Field] public UICardStarView? _selfStar;
    [Field] public Image? _rawImage;
    [Field] public Image? _optCardBg_1;
    [Field] public Image? _optCardBg_2;
    [Field] public Image? _optCardIcon_1;
    [Field] public Image? _optCardIcon_2;
    [Field] public UICardStarView? _optStar;
    [Field] public ClipPlayer? _selfCardAnimation;
    [Field] public ClipPlayer? _optCardAnimation;
    [Field] public SceneObject[] _selfColorPartical = [];
    [Field] public SceneObject[] _optColorPartical = [];
    [Field] public Button? _continue;

    public int SelfGrade;
    public int OptGrade;

    private Match3Controller? _match3Controller;
    private BattleDatas? _battleData;

    private static TansyTools Tools => TansyTools.Instance;
    private static ConfigResourceLoader Config => ConfigResourceLoader.Instance;

    public void Init()
    {
        _match3Controller = Match3Controller.Instance;
        _battleData = _match3Controller?.BattleConfig;
        Close();
    }

    public void Close() => Object.SetActive(false);

    public void Open()
    {
        BattleCanvas.BringToFront(Object, TopOrder);
        Object.SetActive(true);
        _continue.OrNone()?.RemoveAllListeners();
        Tools.DOLateExec(1f, () =>
        {
            if (_continue.Alive())
                _continue.Clicked += Continue;
        });
    }

    public void ShowMatchOverTip(int SCardID, int SSkinId, int OpetCardID, int OpetSkinId, bool isWin) =>
        Face(SCardID, SSkinId, OpetCardID, OpetSkinId, isWin ? "matchover" : "matchover1", isWin ? ShowWin : ShowFail);

    /// <summary>Nobody wins: both cards bow.</summary>
    public void ShowDraw(int userCardId, int userSkinId, int otherCardId, int otherSkinId) =>
        Face(userCardId, userSkinId, otherCardId, otherSkinId, "matchover2", () =>
        {
            _selfCardAnimation?.Play("Draw");
            _optCardAnimation?.Play("Draw");
        });

    private void Face(int userCardId, int userSkinId, int otherCardId, int otherSkinId, string banner, Action decide)
    {
        Config.LoadAssetAsync(_rawImage?.Object ?? Object, AssetType.CardImage, banner, sprite =>
        {
            if (_rawImage.Alive())
                _rawImage.Sprite = sprite;
        });
        Open();
        InitCardView(userCardId, userSkinId, otherCardId, otherSkinId);
        SelfGrade = ShowGrade(userCardId, _selfStar, _selfCardBg_1, _selfCardBg_2);
        OptGrade = ShowGrade(otherCardId, _optStar, _optCardBg_1, _optCardBg_2);
        _selfCardAnimation?.Play("Idle");
        _optCardAnimation?.Play("Idle");
        _cardFly?.Play("Default");
        Tools.DOLateExec(1.2f, Object, () =>
        {
            SetGradeEffect(_selfColorPartical, SelfGrade, true);
            SetGradeEffect(_optColorPartical, OptGrade, true);
        });
        Tools.DOLateExec(2f, Object, () =>
        {
            decide();
            Tools.DOLateExec(_battleData?.OverAni ?? 0f, Object, AskForResult);
        });
    }

    public void InitCardView(int userCardId, int userSkinId, int otherCardId, int otherSkinId)
    {
        ShowPicture(userCardId, userSkinId, _selfCardIcon_1, _selfCardIcon_2);
        ShowPicture(otherCardId, otherSkinId, _optCardIcon_1, _optCardIcon_2);
    }

    public void ShowWin() => Fight(_selfCardAnimation, _optCardAnimation, _optColorPartical, () => OptGrade, nameof(ShowWin));
    public void ShowFail() => Fight(_optCardAnimation, _selfCardAnimation, _selfColorPartical, () => SelfGrade, nameof(ShowFail));

    private void Continue()
    {
        VLDebug.Log("Match Over --> Tap To Continue");
        _continue.OrNone()?.RemoveAllListeners();
        if (Object.ActiveInHierarchy)
            AskForResult();
    }

    private void AskForResult()
    {
        if (!_continue.Alive())
            return;
        _continue.Object.SetActive(false);
        SignalBus.OnOpenResult?.Invoke();
    }

    private void Fight(ClipPlayer? winner, ClipPlayer? loser, SceneObject[] losersEffects, Func<int> grade, string name)
    {
        winner?.Play("Win");
        Tools.DOLateExec(0.8f, Object, () =>
        {
            try
            {
                losersEffects[grade()].SetActive(false);
                loser?.Play("Death");
            }
            catch (Exception e)
            {
                VLDebug.LogWarning($"----UIMatchOverTip----{name} Error->{e}\n ");
            }
        });
    }

    private static void ShowPicture(int cardId, int skinId, params ReadOnlySpan<Image?> images)
    {
        var icon = skinId < 1 ? Config.GetCardConfig(cardId)?.icon : Config.GetSkinConfig(skinId)?.skin_icon;
        var sprite = icon == null ? null : BattleResourceLoader.Instance.GetCardSprite(icon);
        Show(sprite, images);
    }

    private static int ShowGrade(int cardId, UICardStarView? stars, params ReadOnlySpan<Image?> frames)
    {
        if (Config.GetCardConfig(cardId) is not { } card)
            return 0;
        Show(Config.GetGradeImage(card.e_grade, card.star), frames);
        stars.OrNone()?.SetStar(card.star, card.e_grade);
        return (int)card.e_grade;
    }

    /// <summary>If a picture is missing, its place stays empty.</summary>
    private static void Show(Sprite? sprite, ReadOnlySpan<Image?> images)
    {
        foreach (var image in images)
            if (image.Alive())
                (image.Sprite, image.Enabled) = (sprite, sprite != null);
    }

    private static void SetGradeEffect(SceneObject[] effects, int grade, bool isActive)
    {
        if (grade >= 0 && grade < effects.Length)
            effects[grade].OrNone()?.SetActive(isActive);
    }
}

internal static class BattleCanvas
{
    public static void BringToFront(SceneObject o, int order)
    {
        if (o.GetComponentInParent<Canvas>() is not { } canvas)
            return;
        canvas.HasOwnOrder = true;
        canvas.SortingOrder = order;
    }
}
