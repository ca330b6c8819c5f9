namespace Vellaro.Match3.Views;

/// <summary>A player's profile and statistics; its script fills it.</summary>
public class UIPlayerInfoView : MonoBase
{
    [Field] public Image? UserIcon;
    [Field] public Button? _closeButton, _bgCloseButton, _changeIconButton, _changNameButton;
    [Field] public Label? _nameInput, _CupText;
    [Field] public Image? _Flag, _userIcom;
    [Field] public UIChangeIconFlagView? _uIChangeIconView;
    [Field] public Label? _starsEarned, _bestMoveScore, _winningGames, _longestWinStreak, _currentWinStreak, _gamePlayed, _bestGameScore, _averageScore, _winRateScore;
    [Field] public Animator? InfoAnimator;
    public bool _isRequestingUserData;

    public override void Init() => CallLua("Init");
    public void ShowPlayerInfo(string uid) => CallLua("ShowPlayerInfo", uid);
    public override void Open() => CallLua("Open");
}

/// <summary>Lets the player choose a picture and a flag; its script runs it.</summary>
public class UIChangeIconFlagView : MonoBase
{
    [Field] public Image? UserIcon;
    [Field] public Button? _closeButton, _okButton;
    [Field] public Label? _nameText;
    [Field] public Image? _Flag, _userIcom;
    [Field] public UIChangeFlagView? uIChangeFlagView;
    [Field] public UIChangeAvataView? uIChangeavataView;
    [Field] public Toggle? _iconToggleGroup, _flagToggleGroup;

    public FlagConfig? _selectFlagConfig;
    public AvataConfig? _selectAvataConfig;
    public ConfigResourceLoader _resourceLoader => ConfigResourceLoader.Instance;
}
