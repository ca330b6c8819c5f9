namespace Vellaro.Match3.Presenters;

/// <summary>Three leaderboards behind three toggles. Each is filled when first shown.</summary>
public class UIRankPagePresenter : MonoBase
{
    private static readonly Color Chosen = Color.White;

    [Field] public UIRankGlobalPage? _globalRankPage;
    [Field] public UIRankCountryPage? _countryRankPage;
    [Field] public UIRankTeamPage? _teamRankPage;
    [Field] public Toggle? _globalToggleGroup;
    [Field] public Toggle? _countryToggleGroup;
    [Field] public Toggle? _teamToggleGroup;

    public bool _globalRankIsLoad;
    public bool _countryRankIsLoad;
    public bool _teamRankIsLoad;

    private (Toggle? Toggle, UIRankPage? Page)[] Tabs =>
        [(_globalToggleGroup, _globalRankPage), (_countryToggleGroup, _countryRankPage), (_teamToggleGroup, _teamRankPage)];

    public override void Init()
    {
        CallLua("Init");
        foreach (var (toggle, page) in Tabs)
        {
            var isFirst = page == _globalRankPage;
            if (toggle.Alive())
                toggle.IsOn = isFirst;
            page.OrNone()?.Init();
            if (isFirst)
                page.OrNone()?.Open();
            else
                page.OrNone()?.Close();
        }
        ShowChoice();
        _globalRankIsLoad = true;
        _globalRankPage.OrNone()?.ShowRank();
        Listen(_globalToggleGroup, _globalRankPage, static () => false);
        Listen(_countryToggleGroup, _countryRankPage, () => !_countryRankIsLoad && (_countryRankIsLoad = true));
        Listen(_teamToggleGroup, _teamRankPage, () => !_teamRankIsLoad && (_teamRankIsLoad = true));
    }

    private void Listen(Toggle? toggle, UIRankPage? page, Func<bool> isFirstLook)
    {
        if (!toggle.Alive() || !page.Alive())
            return;
        toggle.Changed += isOn =>
        {
            if (isOn)
            {
                SignalBus.OnPlayAudio?.Invoke(Defines.Audio.AL_Normal_Click);
                page.Open();
                if (isFirstLook())
                    page.ShowRank();
            }
            else
                page.Close();
            ShowChoice();
        };
    }

    private void ShowChoice()
    {
        if (Tabs.FirstOrDefault(t => t.Toggle is { Exists: true, IsOn: true }).Toggle is not { } chosen)
            return;
        foreach (var (toggle, _) in Tabs)
            if (toggle.OrNone()?.Object.GetComponentInChildren<Label>(true) is { } label)
                label.Color = toggle == chosen ? Chosen : TansyTools.Instance.HexToColor("#d0edf6");
    }
}
