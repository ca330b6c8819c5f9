namespace Vellaro.Match3.Views;

/// <summary>The result of a friend match, where both players can agree on a rematch.</summary>
public class UIFriendMatchResultView : MonoBase
{
    private const int RematchAnswer = 64;
    private const double SecondsToRead = 0.5;

    /// <summary>The delay before each element appears, counted from the previous one.</summary>
    private static readonly float[] Waits = [0f, 0.17f, 0.5f, 0.5f, 0.5f, 0.5f];

    [Field] public Image? _selfFlagImg, _selfIconImg;
    [Field] public Label? _selfScoreText, _selfNickText;
    [Field] public SceneObject? _selfYes, _selfNo;
    [Field] public Image? _resultImg;
    [Field] public Image? _otherFlagImg, _otherIconImg;
    [Field] public Label? _otherScoreText, _otherNickText;
    [Field] public SceneObject? _otherYes, _otherNo;
    [Field] public Image? _TimeDownImg;
    [Field] public Button? _reMatchBtn, _noThankBtn;
    [Field] public SceneObject? _topWinImg, _vspanel, _selfState, _otherState, _okbtn, _nobtn;

    /// <summary>The countdown in seconds, and the interval at which its ring moves.</summary>
    [Field] public int _timeDown = 10;
    [Field] public float _deltaTime = 0.02f;

    /// <summary>Runs once, when nothing is left to decide.</summary>
    public Action? OnComplete;

    private string? _otherId;
    private Tween? _TWTimeDown;
    private bool _selfReMatch, _otherReMatch, _isCountDownTimeOut, _isDecided;
    private string[] _resultSprites = [];

    private static ChatSocketManager Chat => ChatSocketManager.Instance;

    public override void Init()
    {
        ListenToBackKey();
        _isCountDownTimeOut = _selfReMatch = _otherReMatch = _isDecided = false;
        var (own, other) = (BattleInfo.UserInfo, BattleInfo.OpInfo);
        _otherId = other?.UserId;
        UIExpView.OnClick(_reMatchBtn, AskForMore);
        UIExpView.OnClick(_noThankBtn, () =>
        {
            Sleep();
            DontReMatch();
        });
        InitResultImg();
        SetResultImg();
        Chat.OnSocketConnected -= OnMatchSocketConnect;
        foreach (var part in new[] { _TimeDownImg.OrNone()?.Object, _topWinImg, _vspanel, _selfState, _otherState, _okbtn, _nobtn })
            part.OrNone()?.SetActive(false);
        if (ChatService.Instance.IsConnected)
            OnMatchSocketConnect();
        else
            Chat.OnSocketConnected += OnMatchSocketConnect;
        Chat.OnFriendsMatchProtocol = OnMatchDataReceived;
        Fill(own, _selfIconImg, _selfScoreText, _selfNickText);
        Fill(other, _otherIconImg, _otherScoreText, _otherNickText);
    }

    /// <summary>The back key declines, once the button is there.</summary>
    public override bool MobileBackDismiss()
    {
        if (_noThankBtn is { Exists: true, Object.ActiveInHierarchy: true })
            _noThankBtn.Click();
        return false;
    }

    public void InitResultImg() =>
        _resultSprites =
    [
        Defines.LocalLizedKey.Game_OpponentGaveup, Defines.LocalLizedKey.Game_YouWin, Defines.LocalLizedKey.Game_LandsideWin,
        Defines.LocalLizedKey.Game_TchnicalWin, Defines.LocalLizedKey.Game_YouLose, Defines.LocalLizedKey.Game_TechnicalLose,
    ];

    public void SetResultImg()
    {
        const int win = 1, loss = 4;
        var end = BattleInfo.EndInfo;
        var picture = end?.wintype is > 0 and var type && type <= _resultSprites.Length ? type - 1
            : end?.win ?? BattleInfo.UserInfo?.IsWin ?? false ? win : loss;
        _tansyTools.SetLocalizedSpriteEvent(_resultImg, _resultSprites[picture], Defines.LocalLizedKey.BattleSpriteTable, true);
    }

    public void OnMatchSocketConnect()
    {
        Chat.OnSocketConnected -= OnMatchSocketConnect;
        StartRoutine(IEOpen());
    }

    public System.Collections.IEnumerator IEOpen()
    {
        _TWTimeDown?.Kill();
        SceneObject?[][] parts = [[_topWinImg], [_vspanel], [_okbtn], [_nobtn], [_selfState, _otherState], [_TimeDownImg.OrNone()?.Object]];
        foreach (var (i, shown) in parts.Index())
        {
            if (Waits[i] > 0f)
                yield return Wait.Seconds(Waits[i]);
            if (_isDecided)
                yield break;
            foreach (var part in shown)
                part.OrNone()?.SetActive(true);
        }
        DownTime();
    }

    public void DownTime()
    {
        var left = (float)_timeDown;
        var step = _deltaTime / _timeDown;
        if (_TimeDownImg.Alive())
            _TimeDownImg.FillAmount = 1f;
        _TWTimeDown?.Kill();
        _TWTimeDown = _tansyTools.DOLoopExec(_deltaTime, () =>
        {
            if (!_TimeDownImg.Alive() || _isCountDownTimeOut)
            {
                _TWTimeDown?.Kill();
                return;
            }
            _TimeDownImg.FillAmount -= step;
            if (left <= 0f)
            {
                _isCountDownTimeOut = true;
                _TWTimeDown?.Kill();
                Sleep();
                DontReMatch();
            }
            left -= _deltaTime;
        });
    }

    /// <summary>Receives the friend's answer.</summary>
    public void OnMatchDataReceived(int type, FriendMatchData? data)
    {
        if (data == null || type != RematchAnswer || _isDecided)
            return;
        switch (data.value)
        {
            case 1:
                _otherReMatch = true;
                _otherYes.OrNone()?.SetActive(true);
                Rematch();
                break;
            case 0:
                _otherNo.OrNone()?.SetActive(true);
                _selfNo.OrNone()?.SetActive(true);
                Sleep();
                _httpService.FriendReMatch = false;
                Decide();
                break;
        }
    }

    /// <summary>Starts only when both players want it.</summary>
    public void Rematch()
    {
        if (!_selfReMatch || !_otherReMatch || _isDecided)
            return;
        _TimeDownImg.OrNone()?.Object.SetActive(false);
        var other = BattleInfo.OpInfo;
        _httpService.friendMatchData = new FriendMatchData { uid = other?.UserId, nick = other?.NickName, value = other?.Cup ?? 0 };
        _httpService.FriendReMatch = true;
        Decide();
    }

    public void DontReMatch()
    {
        if (_isDecided)
            return;
        _selfNo.OrNone()?.SetActive(true);
        ChatService.Instance.BattleFirendsRematch(_otherId ?? "", 0);
        _httpService.FriendReMatch = false;
        Decide();
    }

    protected override void OnDisabled()
    {
        _TWTimeDown?.Kill();
        _isCountDownTimeOut = false;
        Chat.OnSocketConnected -= OnMatchSocketConnect;
        Chat.OnFriendsMatchProtocol = null;
        base.OnDisabled();
    }

    private void AskForMore()
    {
        Sleep();
        if (!_selfReMatch)
        {
            _selfReMatch = true;
            ChatService.Instance.BattleFirendsRematch(_otherId ?? "", 1);
        }
        _selfYes.OrNone()?.SetActive(true);
        Rematch();
    }

    private void Sleep()
    {
        foreach (var button in new[] { _reMatchBtn, _noThankBtn })
            if (button.Alive())
                button.Interactable = false;
    }

    /// <summary>The first decision is final and ends the countdown.</summary>
    private void Decide()
    {
        _isDecided = true;
        _TWTimeDown?.Kill();
        _tansyTools.DOLateExec((float)SecondsToRead, Object, () => OnComplete?.Invoke());
    }

    private static void Fill(PlayerData? player, Image? icon, Label? score, Label? name)
    {
        if (icon.Alive())
            icon.Sprite = player?.Icon;
        if (score.Alive())
            score.Text = $"{player?.Score ?? 0}";
        if (name.Alive())
            name.Text = player?.NickName ?? "";
    }
}
