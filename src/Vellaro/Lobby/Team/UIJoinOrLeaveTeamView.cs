namespace Vellaro.Match3.Views;

/// <summary>A team's window, where players join it or leave their own. Its script fills it.</summary>
public class UIJoinOrLeaveTeamView : PopupWindow
{
    private const double SecondsToClose = 0.3;
    private const int Left = 2;

    [Field] public SceneObject? _sureLeavePln, _selfTeaminfoPln;
    [Field] public Button? _closeBtn, _sureLeaveBtn, _leaveBtn, _cancelBtn, _joinTeamBtn, _editBtn, _onlyExitBtn;
    [Field] public Label? _teamName, _teamDesc, _seasonStar, _lastSeasonStar, _members, _weeklyHelps, _requiredLevel, _teamType;
    [Field] public Image? _teamIcon;
    [Field] public ClipPlayer? _Bgview;

    public string _closeString = "", _openString = "";
    public TeamInfoResult? activeTeamInfo;

    public override void SetUp(object? param, bool isPositive)
    {
        Init();
        InitView(param as TeamInfoResult ?? (param as LuaTable)?.Cast<TeamInfoResult>());
    }

    public override void Init() { }
    public virtual void InitView(TeamInfoResult? team) => CallLua("initView", team);

    public void CloseView() => Close();

    public void OnLeaveTeam()
    {
        TansyTools.Instance.OpenLoading();
        HttpService.Instance.RequestLeaveTeam(_ =>
        {
            if (HttpService.Instance.LoginResult?.team is { } own)
            {
                ThinkingDataManager.Instance?.LogEvent("union_chang", new Dictionary<string, object> { ["union_change_type"] = Left, ["team_id"] = $"{own.tid}" });
                (own.tid, own.t_level) = (0, 0);
            }
            HttpService.Instance.TeamInfo = new TeamInfoResult();
            SignalBus.OnTeamLeave?.Invoke();
            TansyTools.Instance.CloseLoading();
            if (this.Alive())
                Close();
        }, TansyTools.Instance.CloseLoading);
    }

    public override void Close()
    {
        if (DoneByScript())
            return;
        OnRemovePopupOpenedRecord();
        _Bgview.OrNone()?.Play("Close");
        TansyTools.Instance.DOLateExec((float)SecondsToClose, Object, () => EngineObject.Destroy(Object));
    }

    protected override void OnDestroyed()
    {
        SignalBus.OnCloseTeamInfo -= CloseView;
        base.OnDestroyed();
    }
}
