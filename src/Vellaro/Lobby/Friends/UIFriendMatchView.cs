namespace Vellaro.Match3.Views;

/// <summary>Challenges in the lobby: a friend's request, and a friend's answer.</summary>
public class UIFriendMatchView : MonoBase
{
    private const double SecondsToMove = 0.2, SecondsToRead = 1, SecondsToClose = 0.3;
    private const float Away = 400f;

    /// <summary>The request, and the banner with an answer.</summary>
    [Field] public SceneObject? BgView, TopView;
    [Field] public Button? _yesBtn, _noBtn, _closeBtn;
    [Field] public Image? _topIconImage;
    [Field] public Label? _topNickname, _topMsgText;
    [Field] public Image? _bgIconImage;
    [Field] public Label? _bgNickname, _bgCupText;
    [Field] public ClipPlayer? _winAnimation;

    public string refuseMsg = "";

    /// <summary>Whether the challenge is still unanswered. Its buttons remain for a moment while the view leaves.</summary>
    private bool _isOpen;

    /// <summary>The current challenge.</summary>
    public FriendMatchData? MatchData;

    /// <summary>Whether a challenge covers the page.</summary>
    public bool IsAsking => BgView.Alive() && BgView.ActiveInHierarchy;

    private static MainPageController? Lobby => MainPageController.Instance;
    private static HttpService Http => HttpService.Instance;

    public override void Init()
    {
        MatchData = new FriendMatchData();
        SignalBus.OnRequestFriendMatch += RequestFriendMatch;
        SignalBus.OnReplyFriendMatch += ReplyFriendMatch;
        refuseMsg = TansyTools.Instance.GetLocalizedString(Defines.LocalLizedKey.FriendsBattleRefuse);
        UIExpView.OnClick(_yesBtn, Accept);
        UIExpView.OnClick(_noBtn, Refuse);
        UIExpView.OnClick(_closeBtn, Refuse);
        if (!Http.FriendReMatch)
            return;
        // A rematch agreed on at the end of the last battle; it applies only once.
        Http.FriendReMatch = false;
        MatchData = Http.friendMatchData;
        ChooseCard(false);
    }

    /// <summary>A friend has sent a challenge.</summary>
    public void RequestFriendMatch(FriendMatchData data)
    {
        if (!Http.CanMatch)
        {
            ChatService.Instance.BattleResponseFriendsMatch(data.uid ?? "", 0, TansyTools.Instance.GetLocalizedString(Defines.LocalLizedKey.FriendsBattleBusy));
            return;
        }
        MobileTaskManager.Instance.CloseTopViewWrapper();
        SignalBus.OnPlayAudio?.Invoke(Defines.Audio.AL_switch);
        Fill(_bgIconImage, _bgNickname, data);
        Write(_bgCupText, $"{data.value}");
        MatchData = data;
        Open();
        BgView.OrNone()?.SetActive(true);
        _isOpen = true;
        ListenToBackKey();
    }

    /// <summary>The back key refuses the challenge.</summary>
    public override bool MobileBackDismiss()
    {
        Refuse();
        return true;
    }

    /// <summary>A friend has answered.</summary>
    public void ReplyFriendMatch(FriendMatchData data)
    {
        switch (data.value)
        {
            case 0:
                _isOpen = false;
                Open();
                Fill(_topIconImage, _topNickname, data);
                Write(_topMsgText, data.msg);
                TopView.OrNone()?.SetActive(true);
                TopPop();
                break;
            case 1:
                MatchData = data;
                SignalBus.OnPlayAudio?.Invoke(Defines.Audio.AL_Normal_Click);
                ChooseCard(true);
                break;
        }
    }

    public void TopPop()
    {
        SignalBus.OnPlayAudio?.Invoke(Defines.Audio.AL_switch);
        if (TopView.OrNone()?.Rect is not { } banner)
            return;
        Tween.Kill(banner);
        Sequence.Create()
            .Append(banner.AnchorTo(Vector2.Zero, SecondsToMove).SetEase(Ease.Linear))
            .AppendInterval(SecondsToRead)
            .Append(banner.AnchorTo(new Vector2(0f, Away), SecondsToMove).SetEase(Ease.Linear))
            .OnComplete(Close).SetTarget(banner).BindTo(banner.Object);
    }

    public void RefuseOther(string msg) => ChatService.Instance.BattleResponseFriendsMatch(MatchData?.uid ?? "", 0, msg);

    public override void Open()
    {
        BgView.OrNone()?.SetActive(false);
        TopView.OrNone()?.SetActive(false);
        base.Open();
    }

    protected override void OnDestroyed()
    {
        SignalBus.OnRequestFriendMatch -= RequestFriendMatch;
        SignalBus.OnReplyFriendMatch -= ReplyFriendMatch;
        base.OnDestroyed();
    }

    private void Accept()
    {
        if (!_isOpen)
            return;
        _isOpen = false;
        var cups = new ChatDataMsg { Cup = Http.LoginResult?.team?.g_cup ?? 0 };
        ChatService.Instance.BattleResponseFriendsMatch(MatchData?.uid ?? "", 1, Json.Write(cups));
        Close();
        ChooseCard(false);
    }

    private void Refuse()
    {
        if (!_isOpen)
            return;
        _isOpen = false;
        RefuseOther(refuseMsg);
        _winAnimation.OrNone()?.Play("Off");
        TansyTools.Instance.DOLateExec((float)SecondsToClose, Object, () =>
        {
            // Somebody else may have asked in the meantime.
            if (!_isOpen)
                Close();
        });
    }

    private void ChooseCard(bool isSelfChallenge)
    {
        if (Lobby?.CardSelectPresenter is not { } cards)
            return;
        (cards.FriendData, cards._isSelfChallenge, cards._isFriendMatch) = (MatchData, isSelfChallenge, true);
        cards.Open(BattleType.NormalMode);
        Lobby.HomePagePresenter.OrNone()?.Close();
    }

    private static void Fill(Image? icon, Label? name, FriendMatchData data)
    {
        if (icon.Alive())
            icon.Sprite = ConfigResourceLoader.Instance.GetDefaultUserIconImage();
        Write(name, data.nick);
    }

    private static void Write(Label? label, string? text)
    {
        if (label.Alive())
            label.Text = text ?? "";
    }
}
