namespace Vellaro.Match3.Datas;

// Teams, their members, and the help they give each other.

public class SGetTeamListParam : SCommonParam
{
    public string? search;
}

public class SCommonTeamParam : SCommonParam
{
    public long tid;
}

public class SChangeTeamParam : SCommonParam
{
    public long tid;
}

public class SJoinTeamParam : SCommonParam
{
    public long tid;
}

public class SCreatTeamParam : SCommonParam
{
    public string? name, icon, city, info, language;
    public int open, check;
}

public class SCreateTeamResult : SBaseResult
{
    public SCreateTeamResponseData? data;
    public SCreateTeamResponseTeam? team;
}

public class SCreateTeamResponseData
{
    public string? gid;
    public long tid;
    public string? uid, name, city, level, icon;
    public int check, open;
    public string? info, language, Service, Method, imGroupId;
}

public class SCreateTeamResponseTeam
{
    public int gid;
    public long tid;
    public string? uid;
    public int coin;
    public string? t_level;
    public int g_level, g_help, g_star, g_score, help_others;
    public string? sign_day, tools;
}

public class TeamInfoResult : SBaseResult
{
    public int item_count, weekStar, totalStar, gid, t_type, team_limit;
    public string? t_desc, t_city;
    public int t_check;
    public string? tid;
    public int seasonStar;
    public string? t_name;
    public int lastSeasonStar;
    public string? t_icon, t_language, imGroupId;
    public int weekGiveCards, teamLevel;
    public string? ownerUid, ownerOpenId;
}

public class TeamListData : SBaseResult
{
    public List<TeamInfoResult>? team;
}

public class SGetTeamItemsResult : SBaseResult
{
    public int item_count, weekStar, totalStar;
    public List<TeamListMember>? item;
    public short gid;
    public int t_type, team_limit;
    public string? t_desc, t_city;
    public int t_check;
    public long tid;
    public int seasonStar;
    public string? t_name;
    public int lastSeasonStar;
    public string? t_icon, t_language;
    public int weekGiveCards, teamLevel;
}

public class TeamListMember
{
    public string? uid;
    public int help;
    public string? role;
    public int star, helpOthers;
    public string? city, level, nickName, icon;
    public long tid;
    public int cup, cardGiven, cardClaimed;
    public bool online;
    public UserPhotoProfile? avatar;
    public int monthlyCardLevel;
}

public class MySelfTeamInfo
{
    public string? teamName;
    public int memberCount, teamLimit, totalStar;
    public string? teamIcon;
}

public class SAskingForHelpParam : SCommonParam
{
    public int cardId;
}

public class SGiveForHelpParam : SCommonParam
{
    public string? toId;
}

public class TeamHelpCardData : SBaseResult
{
    public List<TeamHelpCardItem>? cardList;
}

public class TeamHelpCardItem
{
    public int count, id;
    public string? index;
}
