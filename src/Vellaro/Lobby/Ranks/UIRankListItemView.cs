namespace Vellaro.Match3.Views;

/// <summary>A leaderboard row for a player or a team; its script fills it.</summary>
public class UIRankListItemView : ListCellView
{
    [Field] public SceneObject? _teamView, _playerView;
    [Field] public Label? _indexText, _tNameText, _tStarText, _tLastSeason;
    [Field] public Image? _tIconImage;
    [Field] public Button? _tSlectBtn;
    [Field] public Label? _pNameText, _pTeamNameText, _pCupText;
    [Field] public Image? _pIconImage;
    [Field] public Button? _pSlectBtn;
    [Field] public Image? _pIflag;
    [Field] public SceneObject? _otherBg, _selfBg;
    [Field] public UiRankNumber? _rankNumberView;
    [Field] public Image? _rankBg, _teamRankBg;
    [Field] public List<Sprite> _rankBgArray = [];

    public ResultPlayerRank? PlayerRank;
    public ResultTeamRank? TeamRank;
    public int Itemindex;
    public Action<ResultPlayerRank>? OnClickPlayerIteam;
    public Action<ResultTeamRank>? OnClickTeamIteam;
    public string? uid;
    public long tid;

    /// <summary>True if the picture was downloaded for this row alone.</summary>
    public bool _isUrlImg;
    public IPostTask? loadIconPostTask;

    public void ShowPlayerInfo(ResultPlayerRank player, int index) => CallLua("ShowPlayerInfo", player, index);
    public void ShowTeamInfo(ResultTeamRank team, int index) => CallLua("ShowTeamInfo", team, index);
    public void updateInfo() => CallLua("updateInfo");

    public void UpdateFlag(Sprite? sprite)
    {
        if (_pIflag.Alive())
            _pIflag.Sprite = sprite;
    }

    /// <summary>`url` is the picture's source, empty for the game's own. Late downloads for a previous player are ignored.</summary>
    public void UpdatePlayerIcon(Sprite? icon, string url)
    {
        if (!_pIconImage.Alive() || url != "" && url != PlayerRank?.u_icon)
            return;
        ClearTexture();
        _pIconImage.Sprite = icon;
        _isUrlImg = url.StartsWith("http", StringComparison.Ordinal);
    }

    public void ClearTexture()
    {
        if (!_isUrlImg || !_pIconImage.Alive() || _pIconImage.Sprite is not { } icon)
            return;
        _pIconImage.Sprite = null;
        _isUrlImg = false;
        icon.Texture.Dispose();
    }

    protected override void OnDisabled()
    {
        loadIconPostTask?.Stop();
        loadIconPostTask = null;
        ClearTexture();
        base.OnDisabled();
    }

    protected override void OnDestroyed()
    {
        ClearTexture();
        base.OnDestroyed();
    }
}

/// <summary>The position in a leaderboard; the top ones have a medal.</summary>
public class UiRankNumber : MonoBase
{
    [Field] public SceneObject? _effectObj;
    [Field] public Image? _numberImg;

    public void Show(int index)
    {
        Object.SetActive(true);
        CallLua("Show", index);
    }
}

/// <summary>A window with the leaderboards; its script runs it.</summary>
public class UIRankView : MonoBase
{
    [Field] public UIRankGlobalPage? _globalRankPage;
    [Field] public UIRankCountryPage? _countryRankPage;
    [Field] public UIRankTeamPage? _teamRankPage;
    public bool _globalRankIsLoad, _countryRankIsLoad, _teamRankIsLoad;
    [Field] public Toggle? _globalToggleGroup, _countryToggleGroup, _teamToggleGroup;
    [Field] public Button? _backBtn;

    public override void Init() => CallLua("Init");

    public override void Open()
    {
        base.Open();
        CallLua("Open");
    }

    public override bool MobileBackDismiss() => CallLua<bool>("MobileBackDismiss");
    public override void Close() => CallLua("Close");
}
