using Failed = System.Action<int, string>;
using Granted = System.Action<Vellaro.Match3.Datas.SPurchaseCommodityResult?>;

namespace Vellaro.Match3.Services;

// Teams, rankings and friends.
public partial class HttpService
{
    private static readonly HallOptions OnceAndSilent = new() { Retry = HttpRetryType.NoExtraRetry, EngineLog = true };

    public void RequestTeamList(SGetTeamListParam param, Action<TeamListData?>? onSuccess, Failed? onFail) =>
        Ask("TeamService", "getTeamListV2", param, onSuccess, onFail);

    public void RequestTeamInfo(SCommonTeamParam param, Action<TeamInfoResult?>? onSuccess, Failed? onFail) =>
        Ask("TeamService", "getTeamInfo", param, onSuccess, onFail);

    public void RequestTeamItemsList(SCommonTeamParam param, Action<SGetTeamItemsResult?>? onSuccess, Action? onFail) =>
        Ask("TeamService", "getTeamItemsV2", param, onSuccess, onFail);

    public void RequestCreateTeam(SCreatTeamParam param, Action<SCreateTeamResult?>? onSuccess, Failed? onFail) =>
        Ask("TeamService", "creatTeamV2", param, onSuccess, onFail);

    public void RequestUpdateTeam(SCreatTeamParam param, Action<SCreateTeamResult?>? onSuccess, Failed? onFail) =>
        Ask("TeamService", "updateTeamV2", param, onSuccess, onFail);

    public void RequestJoinTeam(SJoinTeamParam param, Action<SCommonResult?>? onSuccess, Failed? onFail) =>
        Ask("TeamService", "joinTeamV2", param, onSuccess, onFail);

    public void RequestLeaveTeam(Action<SCommonResult?>? onSuccess, Action? onFail) =>
        Ask("TeamService", "leaveTeamV2", new SCommonParam(), onSuccess, onFail);

    public void GetTeamHelpCard(Action<TeamHelpCardData?>? onSuccess, Failed? onFail) =>
        Ask("TeamService", "getTeamHelpCard", new SCommonParam(), onSuccess, onFail);

    public void RequestAskHelp(SAskingForHelpParam param, Action<SCommonResult?>? onSuccess, Failed? onFail = null) =>
        Ask("TeamService", "sendHelpV2", param, onSuccess, onFail);

    public void RequestGiveHelp(SGiveForHelpParam param, Action<SCommonResult?>? onSuccess, Failed? onFail = null) =>
        Ask("TeamService", "helpV2", param, onSuccess, onFail);

    public void GetFacebookFriendList(FacebookFriendsParam param, Action<List<SFriendMember>?>? onSuccess, Action? onFail) =>
        Ask("FriendService", "getFacebookFriendList", param, onSuccess, onFail, new() { WarnFirst = true });

    public void RequestInviteFriendsCode(SCommonParam param, Action<InviteFriendsCodeData?>? onSuccess, Failed? onFail)
    {
        if (!AnsweredAtLogin(login => login.invite, onSuccess))
            Ask("InviteFriend", "getUserInvite", param, onSuccess, onFail, new() { Retry = HttpRetryType.SilentRetry, EngineLog = true });
    }

    public void RequestInviteFriendsRank(SInviteFriendsRankParam param, Action<List<InviteFriendsRankMember>?>? onSuccess, Failed? onFail) =>
        Ask("InviteFriend", "getFriendRank", param, onSuccess, onFail, OnceAndSilent);

    public void FillInviteCodeReward1(SInviteFriendsCodeParam param, Action<InviteFriendsCodeRewardData?>? onSuccess, Failed? onFail) =>
        Ask("InviteFriend", "fillInvite", param, onSuccess, onFail, OnceAndSilent);

    public void FillInviteCodeReward2(SCommonParam param, Granted? onSuccess, Failed? onFail) =>
        Ask("InviteFriend", "fillInviteReward", param, onSuccess, onFail, OnceAndSilent);

    public void ReceiveInviteFriendsReward(SCommonParam param, Action<InviteFriendsRewardData?>? onSuccess, Failed? onFail) =>
        Ask("InviteFriend", "receiveInviterReward", param, onSuccess, onFail, OnceAndSilent);

    public void RequestInputMyInviteCodeFriends(SCommonParam param, Action<InputInviteCodeFriends?>? onSuccess, Failed? onFail) =>
        Ask("InviteFriend", "getUserFriends", param, onSuccess, onFail, OnceAndSilent);

    public void RequestRankPlayersList(SGetPlayerRankParam param, Action<PlayerRanksResult?>? onSuccess, Failed? onFail)
    {
        param.type = "player";
        Ask("MatchService", "getUserRankV2", param, onSuccess, onFail);
    }

    public void RequestRankTeamList(SGetPlayerRankParam param, Action<TeamRanksResult?>? onSuccess, Failed? onFail)
    {
        param.type = "team";
        Ask("MatchService", "getUserRankV2", param, onSuccess, onFail);
    }

    /// <summary>Adds coins to the player's account; the caller gets the number in the server's reply.</summary>
    public void RequestAddCoin(int coinAddition, string type, Action<long>? onSuccess, Action? onFail) =>
        Ask<SAddCoinResult>("TeamService", "addUserItem", new SAddCoinParam { coin = coinAddition, type = type },
            reply => onSuccess?.Invoke(reply?.coin ?? 0), onFail);

    public void GetNoticeInfo(SNoticeInfoParam param, Action? onSuccess, Action? onFail) =>
        Ask<SNotificationData>("NotificationService", "listNotificationNew", param, notices =>
        {
            NotificationInfo = notices;
            onSuccess?.Invoke();
        }, onFail, new() { Server = Defines.HttpVal.NotificationUrl, WarnFirst = true });
}
