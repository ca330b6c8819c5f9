namespace Vellaro.Match3.Datas;

// Friends invited with a code.

public class SInviteFriendsRankParam : SCommonParam
{
    public List<string>? outIds;
}

public class SInviteFriendsCodeParam : SCommonParam
{
    public string? inviterCode;
}

public class InviteFriendsInviteData
{
    public int inviteCount, rewards;
}

public class InviteFriendsCodeData : InviteFriendsInviteData
{
    public int claimLevel;
    public string? inviteCode;
}

public class InviteFriendsRankMember
{
    public int cup;
    public string? outId, teamName, icon, uid, nickname;
    public bool online;  // can be challenged
}

public class InviteFriendsCodeRewardData
{
    public SPurchaseCommodityResult? productModel;
    public InviteFriendsInviteData? userInvite;
}

public class InviteFriendsInvitedUser
{
    public string? nickname, icon, uid;
}

public class InviteFriendsRewardData
{
    public List<SPurchaseCommodityResult>? productModels;
    public InviteFriendsInviteData? userInvite;
    public List<InviteFriendsInvitedUser>? inviteFriends;
}

public class InputInviteCodeFriends
{
    public List<InviteFriendsInvitedUser>? friends;
}

public class InviteFriendsConfigData
{
    public int id { get; internal set; }
    public string? reward { get; internal set; }
    public int cupLevel { get; internal set; }
    public int level { get; internal set; }
}
