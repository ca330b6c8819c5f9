namespace Vellaro.Match3.Views;

/// <summary>Teams ranked by stars.</summary>
public class UIRankTeamPage : UIRankPage
{
    /// <summary>0 for no team; set by the script.</summary>
    public long MyTeamId;

    public void ShowList(List<ResultTeamRank> teams) => CallLua("ShowList", teams);
    public void InsselfTeam() => CallLua("InsselfTeam");
    public void GetTeamInfo(long tid) => CallLua("GetTeamInfo", tid);
    public long GetSelfTeam(ResultTeamRank team) => CallLua<ResultTeamRank, long>("GetSelfTeam", team);

    public void GetTeamRankPlayerList() => _httpserver.RequestRankTeamList(new SGetPlayerRankParam { language = "" }, ranks =>
    {
        _httpserver.TeamRanksResult = ranks ?? new();
        if (this.Alive())
            ShowList(_httpserver.TeamRanksResult.rankList ?? []);
    }, static (_, _) => VLDebug.Log("解锁失败"));

    public override int GetNumberOfCells(CellScroller scroller) => _httpserver.TeamRanksResult.rankList?.Count ?? 0;

    public override ListCellView GetCellView(CellScroller scroller, int dataIndex, int cellIndex)
    {
        var (row, team) = (scroller.GetCellView<UIRankListItemView>(), _httpserver.TeamRanksResult.rankList![dataIndex]);
        row.OnClickTeamIteam = clicked => GetTeamInfo(clicked.tid);
        row.ShowTeamInfo(team, cellIndex);
        return row;
    }

    public override int IndexOfSelf() => MyTeamId == 0 ? -1 : _httpserver.TeamRanksResult.rankList?.FindIndex(team => team.tid == MyTeamId) ?? -1;

    protected override bool IsSelf(UIRankListItemView row) => MyTeamId == row.tid;
}
