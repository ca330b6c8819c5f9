namespace Vellaro.Match3.Views;

/// One stage: already taken, available now, or locked until the previous one is taken.
public class UIStageGiftItemview : MonoBase
{
    private const double SecondsToFold = 0.2, SecondsToMove = 0.4;

    [Field] public RewardItemView? _stageGiftPrizeItemViewPrefab;
    [Field] public Transform? _stageGiftPrizeItemViewParent;
    [Field] public SceneObject? _stageLockObj;
    [Field] public CanvasGroup? _canvasGroup;
    [Field] public Label? _uIUnLockPricelText, _uItitleText, _limitText;
    [Field] public Button? _buyBtn;

    public GiftDataItem? ThisGiftList;
    public Action<GiftDataItem, int>? OnBuyIstage;
    public int _IteamIndex;

    private GiftData? _offer;

    public void Showitem(GiftData offer, GiftDataItem giftList, int iteamindex)
    {
        (_offer, ThisGiftList, _IteamIndex) = (offer, giftList, iteamindex);
        _uItitleText!.Text = string.Format(TansyTools.Instance.GetLocalizedString("win.match.area"), iteamindex);
        foreach (var good in giftList.rewardList ?? [])
        {
            var cell = Templates.Instantiate(_stageGiftPrizeItemViewPrefab!, _stageGiftPrizeItemViewParent);
            cell.Object.SetActive(true);
            cell.SetData(good, null);
        }
        UIExpView.OnClick(_buyBtn, () =>
        {
            _buyBtn!.Interactable = false;
            OnBuyIstage?.Invoke(giftList, iteamindex);
        });
        Object.SetActive(iteamindex > offer.receiveStage);
        Resetitem();
    }

    public void ResetItemPrice() => _uIUnLockPricelText!.Text = ThisGiftList!.productId is "0" or "null" or "" or null
        ? TansyTools.Instance.GetLocalizedString("persion.btn.claim")
        : VLIAPManager.Instance.GetLocalizedPrice(ThisGiftList.productId);

    public void Resetitem()
    {
        ResetItemPrice();
        var (item, isNext) = (ThisGiftList!, _IteamIndex == _offer!.receiveStage + 1);
        _limitText!.Text = item.limit > 1 ? $"({item.limit - item.buyTimes}/{item.limit})" : "";
        _stageLockObj!.SetActive(_IteamIndex > _offer.receiveStage + 1);
        _buyBtn!.Interactable = isNext && _uIUnLockPricelText!.Text != Defines.PersisVal.NA;
        if (_IteamIndex <= _offer.receiveStage && Object.ActiveSelf)
            FoldAway();
    }

    /// The stages below move up into its place.
    private void FoldAway()
    {
        var (rect, height) = (Rect!, Rect!.Size.Y);
        Tween.To(() => _canvasGroup!.Alpha, alpha => _canvasGroup!.Alpha = alpha, 0f, SecondsToFold).BindTo(Object);
        Transform.ScaleTo(0.4f, SecondsToFold).BindTo(Object);
        Tween.Run(SecondsToMove, share => rect.Size = rect.Size with { Y = height * (1f - share) }).SetDelay(SecondsToFold).SetEase(Ease.InOutSine)
            .OnComplete(() => Object.SetActive(false)).BindTo(Object);
    }
}
