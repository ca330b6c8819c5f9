/*
 * Shows the next trophy prize and what it holds. Both the bubble and the item at the end of the
 * bar pass Init on to their scripts. For the bubble, IEInitRewards is a routine that makes one
 * cell per good from a template chosen by the kind of its id, fits the background to the cells and
 * then plans the opening animation. The three gift classes at the end each fill one kind of cell.
 */
using System.Collections;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Managers;
using Vellaro.Match3.Utilities;

namespace Vellaro.Match3.Views;

/// How far it is to the next prize for trophies; its script does all.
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

/// What the next prize holds, in a bubble as wide as it needs.
public class UIHomePrizeProgressLadderInfo : MonoBase
{
    [Field] public UIRect? _layoutContent, _contentBg, _light;
    [Field] public Label? _prizeCountText;
    [Field] public float _paddingLeftOrRight = 30f;
    [Field] public SceneObject? _cardPrizeObj, _commonPrizeObj, _propPrizeObj;
    [Field] public ClipPlayer? _mainAnimation;
    [Field] public Button? _clickReveiceBtn;

    /// <summary>
    /// Holds the animation only once the delay has passed; until then _lateExectueAnima is what has
    /// to be stopped.
    /// </summary>
    public Routine? _showAnimationHandle;
    public Tween? _lateExectueAnima;
    public bool _skipAnimation;
    public List<SeasonPrizeItem> _rewardItems = [];

    /// <summary>
    /// Only forwards to the script; it builds no cells itself, which is the work of IEInitRewards.
    /// </summary>
    public void Init(List<SeasonPrizeItem> rewardItems, float delay, bool skipAnimation) => CallLua("Init", rewardItems, delay, skipAnimation);
    public UIRect? GetRectTransform() => CallLua<UIRect>("GetRectTransform");

    /// `delay` -1 shows the goods without a way in.
    public IEnumerator IEInitRewards(List<SeasonPrizeItem> rewardItems, float delay)
    {
        yield return null;
        // Only the last item of the list is shown, with all its goods. An empty list or a missing
        // prize makes no cells, but the layout and animation steps still run.
        foreach (var good in rewardItems.LastOrDefault()?.prize ?? [])
            switch (Match3Util.GetIdType(good.id))
            {
                case IdType.Card:
                    Make(_cardPrizeObj)?.GetComponent<UIHomeProgressGiftCardView>()?.Init(good);
                    break;
                case IdType.Perks:
                    Make(_propPrizeObj)?.GetComponent<UIHomeProgressPropGift>()?.Init(good);
                    break;
                default:
                    Make(_commonPrizeObj)?.GetComponent<UIHomeProgressCommonGift>()?.Init(good);
                    break;
            }
        // Comes after the loop because the background is measured from the finished cells.
        UpdateLayoutContent();
        // Drops a start still pending from an earlier call, so that two calls do not both play the
        // animation.
        _lateExectueAnima?.Kill();
        if (delay != -1f)
            _lateExectueAnima = TansyTools.Instance.DOLateExec(delay, () => _showAnimationHandle = StartRoutine(IEShowAnimation()));
    }

    /// <summary>
    /// _skipAnimation is read when this is called, which for IEInitRewards is after the delay, so
    /// it can still be set while waiting. An empty enumerator ends the routine at once.
    /// </summary>
    public IEnumerator IEShowAnimation() => _skipAnimation ? Array.Empty<object>().GetEnumerator() : PrizePicture.Appear(_mainAnimation, 0.25);

    public void UpdateLayoutContent()
    {
        if (_layoutContent == null || _contentBg == null)
            return;
        // The content must be laid out first, or its width would be that from before the new
        // cells. A content width of 400 with padding 30 makes the background 400 + 2 * 30 = 460.
        Layout.RebuildNow(_layoutContent);
        _contentBg.Width = _layoutContent.Width + 2f * _paddingLeftOrRight;
        if (_light != null)
            _light.Width = _contentBg.Width;
        Layout.RebuildNow(_contentBg);
    }

    protected override void OnDestroyed()
    {
        // A delayed call must not start a routine on a destroyed view. The base call is needed
        // too, as it reports the view as gone to the main screen.
        _lateExectueAnima?.Kill();
        base.OnDestroyed();
    }

    private SceneObject? Make(SceneObject? template)
    {
        // Null when the template or the content is missing; callers then skip that good through
        // their null-conditional calls.
        if (!template.Alive() || _layoutContent == null)
            return null;
        var cell = Templates.Instantiate(template, _layoutContent);
        // Switched on explicitly, so the template itself may stay inactive.
        cell.SetActive(true);
        return cell;
    }
}

/// The next prize itself, at the end of the bar.
public class UIHomeProgressNextRewardItem : Component
{
    [Field] public ClipPlayer? _mainAnimation;
    [Field] public UIRect? _layoutContent, _contentBg;
    [Field] public float _paddingLeftOrRight;
    [Field] public SceneObject? _cardPrizeObj, _commonPrizeObj, _propPrizeObj;
    [Field] public Image? _prizeImg;

    public Routine? _showAnimationHandle;
    public Tween? _lateExectueAnima;

    /// <summary>
    /// This class is no MonoBase and has no CallLua, so it binds the script itself; InitBinder has
    /// to come before Table is used. The object is shown even if it has no script.
    /// </summary>
    public void Init(List<SeasonPrizeItem> rewardItems, float delay)
    {
        Object.SetActive(true);
        if (GetComponent<LuaObjectBehaviour>() is not { } script)
            return;
        script.InitBinder();
        script.Table?.CallAction("Init", rewardItems, delay);
    }

    public IEnumerator IEshowReward() => PrizePicture.Appear(_mainAnimation, 2.05);

    /// For scripts to fill.
    public void UpdateLayoutContent() { }
}

/// A character as a prize.
public class UIHomeProgressGiftCardView : UICardView
{
    public CardConfig? CardConfig;

    public void Init(BaseCommodity reward)
    {
        CardConfig = ConfigResourceLoader.Instance.GetCardConfig(reward.id);
        // An id without a card config leaves the cell as the template had it.
        if (CardConfig is not { } card)
            return;
        if (_frameImg.Alive())
            _frameImg.Sprite = ConfigResourceLoader.Instance.GetGradeImage(card.e_grade, card.star);
        PrizePicture.Load(_roleImg, AssetType.CardImage, card.icon);
        // Below Legend the case is 0 whatever the star count, so 3 stars lead to SetStar(3). From
        // Legend on the star count picks the display: 0 for plain stars, 1 for a crown, 2 for UR;
        // other counts leave the star view untouched.
        switch (card.e_grade < CardGradeType.Legend ? 0 : card.star)
        {
            case 0:
                _cardStarView?.SetStar(card.star);
                break;
            case 1:
                _cardStarView?.SetCrown(1);
                break;
            case 2:
                _cardStarView?.SetUR(2);
                break;
        }
    }
}

/// A perk as a prize.
public class UIHomeProgressPropGift : MonoBase
{
    [Field] public Image? _icon;

    /// <summary>
    /// Perks take their picture from the card images, unlike UIHomeProgressCommonGift, which loads
    /// from the config images.
    /// </summary>
    public void Init(BaseCommodity reward) => PrizePicture.Load(_icon, AssetType.CardImage, ConfigResourceLoader.Instance.GetIdConfig(reward.id)?.icon);
}

/// Anything else.
public class UIHomeProgressCommonGift : MonoBase
{
    [Field] public Image? _icon;

    public void Init(BaseCommodity reward) => PrizePicture.Load(_icon, AssetType.ConfigImage, ConfigResourceLoader.Instance.GetIdConfig(reward.id)?.icon);

    /// <summary>
    /// Both ends count: 201 and 299 are perks, 200 and 300 are not. IEInitRewards does not use this
    /// range but asks Match3Util.GetIdType.
    /// </summary>
    public static bool IsPerks(int id) => id is >= 201 and <= 299;
}
