namespace Vellaro.Match3.Datas;

// Rankings of players and teams.

public class SGetPlayerRankParam : SCommonParam
{
    public string? language;  // null: the whole world
    public string? type;  // "player" or "team"
}

public class PlayerRanksResult : SBaseResult
{
    public List<ResultPlayerRank>? rankList;
    public long updateTime;
}

public class ResultPlayerRank
{
    public int item_count, gid, t_type, team_limit;
    public string? t_desc, t_city;
    public long tid;
    public int t_check;
    public string? uid, u_icon, t_name, nick_name;
    public int g_star;
    public string? t_icon;
    public int g_score;
    public string? t_language;
    public int g_cup;
    public UserPhotoProfile? avatar;
    public int monthlyCardLevel;
}

public class TeamRanksResult : SBaseResult
{
    public List<ResultTeamRank>? rankList;
    public long updateTime;
}

public class ResultTeamRank
{
    public int item_count, score;
    public string? gid, t_name;
    public int t_type, team_limit;
    public string? t_desc, t_icon, t_language, t_city;
    public int t_check;
    public long tid;
}
