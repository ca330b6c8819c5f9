using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>The contents of the next prize, in a bubble as wide as needed.</summary>
public class UIHomePrizeProgressLadderInfo : MonoBase
{
    [Field] public UIRect? _layoutContent, _contentBg, _light;
    [Field] public Label? _prizeCountText;
    [Field] public float _paddingLeftOrRight = 30f;
    [Field] public SceneObject? _cardPrizeObj, _commonPrizeObj, _propPrizeObj;
    [Field] public ClipPlayer? _mainAnimation;
    [Field] public Button? _clickReveiceBtn;

    public Routine? _showAnimationHandle;
    public Tween? _lateExectueAnima;
    public bool _skipAnimation;
    public List<SeasonPrizeItem> _rewardItems = [];

    public void Init(List<SeasonPrizeItem> rewardItems, float delay, bool skipAnimation) => CallLua("Init", rewardItems, delay, skipAnimation);
    public UIRect? GetRectTransform() => CallLua<UIRect>("GetRectTransform");

    /// <summary>A `delay` of -1 shows the items without an animation.</summary>
    public IEnumerator IEInitRewards(List<SeasonPrizeItem> rewardItems, float delay)
    {
        yield return null;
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
        UpdateLayoutContent();
        _lateExectueAnima?.Kill();
        if (delay != -1f)
            _lateExectueAnima = TansyTools.Instance.DOLateExec(delay, () => _showAnimationHandle = StartRoutine(IEShowAnimation()));
    }

    public IEnumerator IEShowAnimation() => _skipAnimation ? Array.Empty<object>().GetEnumerator() : PrizePicture.Appear(_mainAnimation, 0.25);

    public void UpdateLayoutContent()
    {
        if (_layoutContent == null || _contentBg == null)
            return;
        Layout.RebuildNow(_layoutContent);
        _contentBg.Width = _layoutContent.Width + 2f * _paddingLeftOrRight;
        if (_light != null)
            _light.Width = _contentBg.Width;
        Layout.RebuildNow(_contentBg);
    }

    protected override void OnDestroyed()
    {
        _lateExectueAnima?.Kill();
        base.OnDestroyed();
    }

    private SceneObject? Make(SceneObject? template)
    {
        if (!template.Alive() || _layoutContent == null)
            return null;
        var cell = Templates.Instantiate(template, _layoutContent);
        cell.SetActive(true);
        return cell;
    }
}
