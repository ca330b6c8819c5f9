namespace Vellaro.Match3.Views;

/// <summary>Native code leads here: six presents a day, one video each, with a pause in between.</summary>
public class UIAdStageReward : PopupWindow
{
    public const string Place = "UIAdStageView";
    private const int MostClaims = 6;
    private const long LeastWait = 30_000;

    [Field] private Button? _uiCloseBtn;
    [Field] private UIAdStageRewardItem[] itemList = [];
    [Field] private Label? _endTimeTxt;

    private Tween? _giftTimeDown;
    private long _askedAt;

    public AdStageRewardData? rewardData;

    private static long Now => TansyTools.Instance.GetTimeStamp(false);

    public override void SetUp(object? param, bool isPositive) => Init(WinType, isPositive);

    /// <summary>The window is there at once and can be closed; `Open` follows when the list has arrived.</summary>
    public override void Init(PopupWindowType winType, bool isPositive)
    {
        UIExpView.OnClick(_uiCloseBtn, Close);
        Appear(isPositive);
        ListenToBackKey();
        CallLua("Init", isPositive);
    }

    public override void Open(bool isPositive)
    {
        ThinkingDataManager.Instance.LogAdEvent("ad_view_event", Place, Place, Guid.NewGuid().ToString(), "");
        Fill();
        base.Open(isPositive);
        StartRefreshData();
    }

    public void StartRefreshData()
    {
        _giftTimeDown?.Kill();
        _giftTimeDown = TansyTools.Instance.DOLoopExec(1f, Tick).BindTo(Object);
        Tick();
    }

    public override void Close()
    {
        _giftTimeDown?.Kill();
        base.Close();
        EngineObject.Destroy(Object);
    }

    public override bool MobileBackDismiss()
    {
        Close();
        return true;
    }

    /// <summary>The goods fly to the player; then `FinishFly` opens the next present.</summary>
    public void SendReward(SPurchaseCommodityResult result) => CallLua("SendReward", result);

    public void FinishFly()
    {
        MobileTaskManager.Instance.SetEnable(true);
        TansyTools.Instance.SetHallTouchEnable(true);
        var next = rewardData!.claimIndex;
        if (next < itemList.Length)
        {
            itemList[next].SetState(next, rewardData.cdTime);
            itemList[next].PlayUnlockAnim();
        }
        _endTimeTxt.OrNone()?.Object.SetActive(next >= MostClaims);
        SignalBus.OnRefreshAdStageBtn?.Invoke();
    }

    public void FinishBox() => FinishFly();

    private void Fill()
    {
        foreach (var (cell, reward) in itemList.Zip(rewardData?.reward ?? []))
        {
            cell.SendReward = SendReward;
            cell.SetItemData(reward, rewardData!);
        }
    }

    private void Tick()
    {
        var left = rewardData!.lockTime - Now;
        if (_endTimeTxt.Alive())
        {
            _endTimeTxt.Object.SetActive(rewardData.claimIndex >= MostClaims);
            _endTimeTxt.Text = TansyTools.Instance.Say("ad.reward.resettime", TansyTools.Instance.InDays(TimeSpan.FromMilliseconds(left)));
        }
        // Don't ask a slow server every second.
        if (left > 0 || Now - _askedAt < LeastWait)
            return;
        _askedAt = Now;
        TansyTools.Instance.SetHallTouchEnable(false);
        HttpService.Instance.GetStageReward(data =>
        {
            TansyTools.Instance.SetHallTouchEnable(true);
            if (data == null || !Exists)
                return;
            HttpService.Instance.AdStageReward = rewardData = data;
            Fill();
        }, (code, _) =>
        {
            VLDebug.LogWarning($"GetAdStage Error = {code}");
            TansyTools.Instance.SetHallTouchEnable(true);
            if (Exists)
                Close();
        });
    }
}
