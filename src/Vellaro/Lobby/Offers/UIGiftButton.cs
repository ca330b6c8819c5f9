namespace Vellaro.Match3.Views;

/// <summary>A button for an offer or event at the side of the first page. Its script draws it.</summary>
public class UIGiftButton : MonoBase
{
    [Field] public ActivityType _selfActivitytype;
    [Field] public Button? _activityBtn;
    [Field] public Image? _activityImg;
    [Field] public Label? _activityTime;
    [Field] public SceneObject? _redPoint;

    public int _selfGiftType;
    public Tween? _activeTimeDown;

    // Free for scripts to use.
    public Sprite? _btnSprite;
    public long showTime;
    public Ver2ActivityManager ver2ActManager { get => field ??= Ver2ActivityManager.Instance; set; }
    public LocalDataManager localDataManger { get => field ??= LocalDataManager.Instance; set; }

    public void Init(GiftData giftData) => Begin(() => CallLua("checkInit", giftData));
    public void Init(RewardActivityResult rewardActivityResult) => Begin(() => CallLua("checkInit", "InitActivity", rewardActivityResult, false));
    public void Init(ActivityInfoListV2 rewardActivityInfoList, bool showTime) => Begin(() => CallLua("InitActivityV2", rewardActivityInfoList, showTime));

    public void SetRedPoint(bool show) => _redPoint.OrNone()?.SetActive(show);
    public override void Close() => EngineObject.Destroy(Object);

    /// <summary>Rewards can still be collected for a while after an event ends.</summary>
    public void ShowTimeState(ActivityInfoListV2 rewardActivityInfoList)
    {
        _activeTimeDown?.Kill();
        SetRedPoint(true);
        _activeTimeDown = TansyTools.Instance.DOLoopExec(1f, Object, () =>
        {
            _activityTime!.Text = TansyTools.Instance.GetLocalizedString("persion.btn.claim");
            var shown = Ver2ActivityManager.Instance.GetActivityInfoList((int)_selfActivitytype)?.showTime ?? 0;
            if (shown + rewardActivityInfoList.endTime - TansyTools.Instance.GetTimeStamp() < 1)
                Close();
        });
    }

    protected override void OnDestroyed()
    {
        SignalBus.OnCloseGiftBtn -= ChangeStage;
        _activeTimeDown?.Kill();
        base.OnDestroyed();
    }

    private void Begin(Action draw)
    {
        SignalBus.OnCloseGiftBtn -= ChangeStage;
        SignalBus.OnCloseGiftBtn += ChangeStage;
        draw();
    }

    private void ChangeStage(ActivityType activityType)
    {
        if (activityType == _selfActivitytype)
            Close();
    }
}
