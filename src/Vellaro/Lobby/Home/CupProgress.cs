using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Progress towards the next trophy prize; driven by its script.</summary>
public class UICupProgressView : MonoBase
{
    public const string TutorialHomeBackStickManPrefabName = "prefab_80031";

    [Field] public float _minWidth = 56f, _maxWidth = 788f;
    [Field] public UIRect? _progressBar, _tutorialClaimRewardRect, LeftTopRtsfm;
    [Field] public Label? _progressText;
    [Field] public Transform? _homebackPoint;
    [Field] public UIHomePrizeProgressLadderInfo? _homeProgressPrizeInfo;
    [Field] public UIHomeProgressNextRewardItem? _homeProgressNextReward;

    public List<SeasonPrizeItem> _allPrizeItem = [];
}

/// <summary>The next prize itself, at the end of the bar.</summary>
public class UIHomeProgressNextRewardItem : Component
{
    [Field] public ClipPlayer? _mainAnimation;
    [Field] public UIRect? _layoutContent, _contentBg;
    [Field] public float _paddingLeftOrRight;
    [Field] public SceneObject? _cardPrizeObj, _commonPrizeObj, _propPrizeObj;
    [Field] public Image? _prizeImg;

    public Routine? _showAnimationHandle;
    public Tween? _lateExectueAnima;

    public void Init(List<SeasonPrizeItem> rewardItems, float delay)
    {
        Object.SetActive(true);
        if (GetComponent<LuaObjectBehaviour>() is not { } script)
            return;
        script.InitBinder();
        script.Table?.CallAction("Init", rewardItems, delay);
    }

    public IEnumerator IEshowReward() => PrizePicture.Appear(_mainAnimation, 2.05);

    /// <summary>Left for scripts to fill in.</summary>
    public void UpdateLayoutContent() { }
}

/// <summary>A character as a prize.</summary>
public class UIHomeProgressGiftCardView : UICardView
{
    public CardConfig? CardConfig;

    public void Init(BaseCommodity reward)
    {
        CardConfig = ConfigResourceLoader.Instance.GetCardConfig(reward.id);
        if (CardConfig is not { } card)
            return;
        if (_backImg.Alive())
            _backImg.Sprite = ConfigResourceLoader.Instance.GetGradeImage(card.e_grade, card.star);
        PrizePicture.Load(_roleImg, AssetType.CardImage, card.icon);
        switch (card.e_grade < CardGradeType.Legend ? 0 : card.star)
        {
            case 0:
                _cardStar?.SetStar(card.star);
                break;
            case 1:
                _cardStar?.SetCrown(1);
                break;
            case 2:
                _cardStar?.SetUR(2);
                break;
        }
    }
}

/// <summary>A perk as a prize.</summary>
public class UIHomeProgressPropGift : MonoBase
{
    [Field] public Image? _icon;

    public void Init(BaseCommodity reward) => PrizePicture.Load(_icon, AssetType.CardImage, ConfigResourceLoader.Instance.GetIdConfig(reward.id)?.icon);
}

/// <summary>Any other prize.</summary>
public class UIHomeProgressCommonGift : MonoBase
{
    [Field] public Image? _icon;

    public void Init(BaseCommodity reward) => PrizePicture.Load(_icon, ConfigResourceLoader.Instance.GetIdConfig(reward.id), reward.count);

    public static bool IsPerks(int id) => id is >= 201 and <= 299;
}
