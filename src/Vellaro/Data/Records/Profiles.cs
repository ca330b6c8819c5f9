namespace Vellaro.Match3.Datas;

// Players as others see them.

public class UserTeamData
{
    public string? create_time;  // when the account was created, milliseconds as text
    public int t_level;
    public string? element_id, extend_info;
    public long tid;
    public string? level_time, uid;
    public int g_level, help_others, max_cup, g_help, g_star, g_score;
    public int g_cup;  // current cups
    public long coin;
    public int match_level;
}

public class UserPhotoProfile
{
    public string? avatar, avatarFrame;
    public int frame;
}

public class SUserInfo : SBaseResult
{
    public List<CardCommodity>? card;
    public List<BaseCommodity>? item;
    public int cup, maxCup, userFire, fireCount;
    public long fireTime, coin;
}

public class SOtherInfo : SCommonParam
{
    public string? matchUid;
}

public class ResultUserGeneralInfo : SBaseResult
{
    public string? uid;
    public int winCount, totalStar, avgScore;
    public string? nickName, icon;
    public int currentWinCount, totalGameCount;
    public string? countryCode;
    public int maxScore, longWinCount, cup;
    public UserPhotoProfile? avatar;
    public int likeNum;
    public List<string>? likeNumList;
    public int monthlyCardLevel;
    public string? teamName;
    public bool online;  // can be challenged
}

public class SChangeNickNameParam : SCommonParam
{
    public string? nickName;
}

public class SUpdateUserInfoParam : SCommonParam
{
    public string? nickName, icon;
}

public class SIncreaseUserInfoParam : SCommonParam
{
    public int coin;
}

public class SIconFlagParam : SCommonParam
{
    public string? avatar, frame;
}

public class FacebookFriendsParam : SCommonParam
{
    public List<string>? uids;
}

public class SFriendMember
{
    public string? uid, opUid, nickName, icon, teamId, teamName, teamIcon;
    public int cup;
}
