namespace Vellaro.Match3.Views;

/// <summary>The win streak and the fire it lights. Its script decides what burns.</summary>
public class UIMainPageOnfireView : MonoBase
{
    [Field] public Image? _OnfirePlaybtnImg;
    [Field] public UIMainPageOnfireCountView? _OnfireCountView;
    [Field] public UIMainPageOnfireAnim? uIMainPageOnfireAnim;
    [Field] public Label? _uIOnfireText, _uIOnfireCountText, _uIOnfireTimeText;
    [Field] public SceneObject? _commonPopTip;
    [Field] public Button? _fireClickBtn;

    public Action OnAnimationComplete { set => CallLua("SetOnAnimationComplete", value); }

    public override void Init() => CallLua("Init");
    public void SetFireState() => CallLua("SetFireState");
    public void firefire() => CallLua("firefire");
    public void ShowFireText() => CallLua("ShowFireText");

    protected override void OnDestroyed()
    {
        SignalBus.OnCheckOnfire = null;
        base.OnDestroyed();
    }
}

/// <summary>Celebrates another win in the streak when the player returns from the battle.</summary>
public class UIMainPageOnfireAnim : MonoBase
{
    [Field] public ClipPlayer? _personImage;
    [Field] public Image? _winCountImg;
    [Field] public Label? _winText, _winCountText;

    public Action? OnAnimationComplete;

    public void playonfireAnim() => CallLua("playonfireAnim");
    public void StayOnfire() => CallLua("StayOnfire");
    public void OnFinishfireAnim() => CallLua("OnFinishfireAnim");
    public void CloseWinCount() => CallLua("CloseWinCount");
    public void CloseWinAnimation() => CallLua("CloseWinAnimation");
    public void ShowWinCount(int Wincount) => CallLua("ShowWinCount", Wincount);
    public void SetOnAnimationComplete(Action onAnimationComplete) => CallLua("SetOnAnimationComplete", onAnimationComplete);
}

/// <summary>One flame for each win in the streak.</summary>
public class UIMainPageOnfireCountView : MonoBase
{
    [Field] public List<Image> _OnfirePlaybtnImg = [];
    [Field] public Label? _OnfireText;

    public void SetFire(int fireCount)
    {
        var lit = Math.Clamp(fireCount, 0, _OnfirePlaybtnImg.Count);
        for (var i = 0; i < _OnfirePlaybtnImg.Count; i++)
        {
            if (!_OnfirePlaybtnImg[i].Alive())
                continue;
            _OnfirePlaybtnImg[i].Object.SetActive(i < lit);
            if (i < lit)
                SignalBus.OnPlayAudio?.Invoke("MC_fire_1");
        }
        if (_OnfireText.Alive())
            _OnfireText.Text = TansyTools.Instance.Say("home.wins.count", lit, _OnfirePlaybtnImg.Count);
    }
}

/// <summary>The player, with their coins and trophies; its script does the counting.</summary>
public class UIHomeUserView : MonoBase
{
    [Field] public Image? _userImg;
    [Field] public Label? _userCrown, _userCoin;
    [Field] public Button? _settingBtn, _clickInfo, _clickCoin;
    [Field] public SceneObject? _SettingRedPoint;

    public Tween? _coinTweener, _crownTweener;

    public override void Init() => CallLua("Init");
}

/// <summary>Battle rewards flying from the character to the counters.</summary>
public class UIMainPageCrownFly : MonoBase
{
    [Field] public SceneObject? _coinPrefab, _crownPrefab, _papaPrefab, _coinObj;
    [Field] public Transform? _coinStartTrans, _coinEndTrans, _crownStartTrans, _crownEndTrans, _papaStartTrans, _papaEndTrans;

    public override void Init() => CallLua("Init");
    public void OnComplete(Action onComplete) => CallLua("OnComplete", onComplete);
    public void FinishFlyCrown() => CallLua("FinishFlyCrown");
    public Transform? GetCoinIconTransform() => CallLua<Transform>("GetCoinIconTransform");
    public void DesObj(SceneObject flyCeown) => CallLua("DesObj", flyCeown);
}
