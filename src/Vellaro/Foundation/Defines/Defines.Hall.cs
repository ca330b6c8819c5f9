/*
 * Holds what calling code needs to address the servers: time-outs, base addresses, service and
 * method names, and the reply codes that get a prompt of their own. A caller combines an address
 * with a service and a method, and nothing here ties a method to its service, so choosing a
 * matching pair is the caller's task. The addresses are assignable fields shared by the whole
 * process and have to be set before the first request that uses them. The names are constants that
 * must agree with the server's spelling, including case.
 */
namespace Vellaro.Match3;

public static partial class Defines
{
    /// <summary>Time-outs in seconds.</summary>
    public static class NetVal
    {
        /// <summary>
        /// Equal to HttpConnectTimeout but a separate constant, so the two limits can be tuned
        /// independently.
        /// </summary>
        public const int HttpTimeout = 5;
        /// <summary>
        /// The name repeats the value. For a different limit add another constant; changing the 8
        /// would make the name misleading wherever it is used.
        /// </summary>
        public const int HttpTimeout8 = 8;
        /// <summary>
        /// The longest of the four limits, four times HttpTimeout, so a caller that waits on it can
        /// be held for up to 20 seconds.
        /// </summary>
        public const int HttpRawTimeout = 20;
        public const int HttpConnectTimeout = 5;
    }

    /// <summary>Server addresses, and the hall server's services (S_) and methods (M_).</summary>
    public static class HttpVal
    {
        /// <summary>
        /// This field and the eight after it are static and writable: one value for the whole
        /// process, read at the moment of use. A string built from one of them keeps the old
        /// address if the field is assigned again later.
        /// </summary>
        public static string DoorServer = "";
        public static string NotificationUrl = "";
        public static string HomepageGroup = "";
        public static string FacebookGroup = "";
        public static string CustomerServiceUri = "";
        public static string Uri = "";
        public static string IMUri = "";
        public static string BattleUri = "";
        public static string CountryCode = "";
        /// <summary>
        /// Code and Data are lower-case keys, "code" and "data", not values; a lookup that respects
        /// case fails with "Code".
        /// </summary>
        public const string Code = "code";
        public const string Data = "data";
        public const int Gid = 15;
        public const int MaxRetryCount = 3;
        public const int MaxCheckCount = 3;
        /// <summary>
        /// The value omits "Match", and "MatchService" exists below as another service, so
        /// shortening or extending this text would address something else.
        /// </summary>
        public const string S_MatchBattleService = "BattleService";
        /// <summary>
        /// The value carries a V2 that the name does not show, so calls made through this constant
        /// go to "ActivityV2Service".
        /// </summary>
        public const string S_ActivityService = "ActivityV2Service";
        /// <summary>
        /// Has the prefix of a service, but its value, "getWWWinfo", has the form of a method name;
        /// use it in the method's place.
        /// </summary>
        public const string S_UrlMethod = "getWWWinfo";
        /// <summary>
        /// The team and help methods of this group leave V2 out of the constant's name but have it
        /// in the value, here "creatTeamV2". Read the value to learn which version is called.
        /// </summary>
        public const string M_creatTeam = "creatTeamV2";
        public const string M_updateTeam = "updateTeamV2";
        public const string M_getTeamList = "getTeamListV2";
        /// <summary>
        /// Same text as M_getUserRankV2 further down, so both reach the same method name, and a
        /// change on the server has to be made in both.
        /// </summary>
        public const string M_getRankUserRankV2 = "getUserRankV2";
        public const string M_leaveTeam = "leaveTeamV2";
        public const string M_joinTeam = "joinTeamV2";
        public const string M_getTeamItems = "getTeamItemsV2";
        public const string M_getTeamChatInfo = "getTeamChatInfoV2";
        /// <summary>
        /// Despite the "get" in its name, the value is "updateNickNameV2", an update and not a
        /// query.
        /// </summary>
        public const string M_getupdateNickName = "updateNickNameV2";
        public const string M_updateUserInfo = "updateUserInfoV2";
        public const string M_sendHelp = "sendHelpV2";
        public const string M_help = "helpV2";
        /// <summary>
        /// Match in the name becomes Battle in the value, "getBattleSettleInfo"; search server logs
        /// for the latter.
        /// </summary>
        public const string M_getMatchSettleInfo = "getBattleSettleInfo";
        /// <summary>
        /// The list and the single lookup differ by one word in their values: "findActivityList"
        /// here, "findActivity" in the constant for one aid below.
        /// </summary>
        public const string M_getVer2Activity = "findActivityList";
        public const string M_getVer2ActivityByAid = "findActivity";
        /// <summary>
        /// Shares the text "receiveReward" with M_receiveReward, so the method name alone does not
        /// tell which reward is meant; the service called with it has to.
        /// </summary>
        public const string M_getVer2ActivityReward = "receiveReward";
        /// <summary>
        /// Neither a service nor a method. The value is in capitals, so a case-sensitive comparison
        /// with "Android" fails.
        /// </summary>
        public const string P_Android = "ANDROID";
        public const string M_GetReward = "getReward";
        public const string M_buyprotectCard = "buyProtectCard";
        /// <summary>
        /// The value ends in "New", which the constant's name leaves out.
        /// </summary>
        public const string M_listNotification = "listNotificationNew";
        public const string S_RegionService = "RegionService";
        public const string S_UserService = "UserService";
        public const string S_MatchService = "MatchService";
        public const string S_SkinService = "SkinService";
        public const string S_TeamService = "TeamService";
        public const string S_MatchMoreService = "MatchMoreService";
        public const string S_LogService = "LogService";
        public const string S_SeasonPassService = "SeasonPassService";
        public const string S_MatchActivityService = "MatchActivityService";
        public const string S_FirebaseService = "FirebaseService";
        public const string S_MatchActivityExtendService = "MatchActivityExtendService";
        public const string S_BusinessService = "BusinessService";
        public const string S_ConfigService = "ConfigService";
        public const string S_GiftBagService = "GiftBagService";
        public const string S_GoogleService = "GoogleService";
        public const string S_HuaweiService = "HuaweiService";
        public const string S_AppleService = "AppleService";
        public const string S_OrderService = "OrderService";
        public const string S_FriendService = "FriendService";
        public const string S_NotificationService = "NotificationService";
        /// <summary>
        /// Lower case and without the "Service" ending that most of its neighbours have, as the
        /// value shows. Do not build service names by adding a suffix; take the constant.
        /// </summary>
        public const string S_actuator = "actuator";
        public const string S_InviteFriend = "InviteFriend";
        public const string S_ClimbLadder = "ClimbLadder";
        public const string S_SeasonResetService = "SeasonResetService";
        public const string M_getFacebookFriendList = "getFacebookFriendList";
        public const string M_getClimbLadderRank = "getClimbLadderRank";
        public const string M_getPlayerSeason = "getPlayerSeason";
        public const string M_resetSeason = "resetSeason";
        public const string M_getClimbLadderInfo = "getClimbLadderInfo";
        public const string M_matchLadder = "matchLadder";
        public const string M_modifyAvatar = "modifyAvatar";
        public const string M_getMatchConfigInfo = "getMatchConfigInfo";
        public const string M_buySeasonPassVIP = "buySeasonPassVIP";
        public const string M_receiveNewHighLadderReward = "receiveNewHighLadderReward";
        public const string M_receiveMultiGift = "receiveMultiGift";
        public const string M_receiveSeasonReward = "receiveSeasonReward";
        public const string M_unlockLevel = "unlockLevel";
        /// <summary>
        /// The plain and the V2 form are two different methods here, each with its own constant,
        /// unlike the team methods above, where only a V2 value exists.
        /// </summary>
        public const string M_getServerInfo = "getServerInfo";
        public const string M_getServerInfoV2 = "getServerInfoV2";
        public const string M_getUserInfoMatch = "getUserInfoMatch";
        public const string M_bindingDevice = "bindingDevice";
        public const string M_noOverrideData = "noOverrideData";
        public const string M_sign = "sign";
        public const string M_cancelMatch = "cancelMatch";
        public const string M_getSignInfo = "getSignInfo";
        public const string M_getSpecialUnlockInfo = "getSpecialUnlockInfo";
        public const string M_receiveCompensateReward = "receiveCompensateReward";
        public const string M_getMatchInitInfo = "getMatchInitInfo";
        public const string M_getShopInfo = "getShopInfo";
        public const string M_buyGoods = "buyGoods";
        public const string M_buyFreeGoods = "buyFreeGoods";
        public const string M_applyMatch = "applyMatch";
        public const string M_matchTrainSettle = "matchTrainSettle";
        public const string M_getUserRankV2 = "getUserRankV2";
        public const string M_getUserRank = "getUserRank";
        public const string M_getTeamInfo = "getTeamInfo";
        public const string M_updateStickersStatus = "updateStickersStatus";
        public const string M_receiveStickersReward = "receiveStickersReward";
        /// <summary>
        /// M_openSpinV2 is a separate method name. Replacing one by the other compiles, but sends a
        /// different call.
        /// </summary>
        public const string M_openSpin = "openSpin";
        public const string M_confirmReward = "confirmReward";
        public const string M_openBox = "openBox";
        public const string M_receiveReward = "receiveReward";
        public const string M_openSpinV2 = "openSpinV2";
        public const string M_confirmLeague = "confirmLeague";
        public const string M_getUserGeneralInfo = "getUserGeneralInfo";
        public const string M_getCopperCoin = "getCopperCoin";
        public const string M_getActivityInfo = "getActivityInfo";
        public const string M_getAssignActivityInfo = "getAssignActivityInfo";
        public const string M_getClimbLadderActivityInfo = "getClimbLadderActivityInfo";
        public const string M_getSeasonInfo = "getSeasonInfo";
        public const string M_receiveWinsReward = "receiveWinsReward";
        public const string M_unlockWinsActivity = "unlockWinsActivity";
        public const string M_getLeagueReward = "getLeagueReward";
        public const string M_addUserItem = "addUserItem";
        public const string M_updateFirebaseToken = "updateFirebaseToken";
        public const string M_getMatchBattleInitInfo = "getMatchBattleInitInfo";
        public const string M_useSkin = "useSkin";
        public const string M_dealMatchStartInfo = "dealMatchStartInfo";
        public const string M_loginGift = "loginGift";
        public const string M_getConfiginfo = "getConfiginfo";
        public const string M_getTeamHelpCard = "getTeamHelpCard";
        public const string M_redeemReward = "redeemReward";
        public const string M_getUserGiftBag = "getUserGiftBag";
        public const string M_createGift = "createGift";
        public const string M_buyMonthlyCard = "buyMonthlyCard";
        public const string M_getUserBasicInfo = "getUserBasicInfo";
        public const string M_dealOrder = "dealOrder";
        public const string M_receiveCommonReward = "receiveCommonReward";
        public const string M_health = "health";
        public const string M_googlepay = "googlepay";
        public const string M_testPay = "testPay";
        public const string M_getStageReward = "getStageReward";
        public const string M_receiveStageReward = "receiveStageReward";
        public const string M_getOrder = "getOrder";
        public const string M_purchase = "purchase";
        public const string M_getUserInvite = "getUserInvite";
        public const string M_getFriendRank = "getFriendRank";
        public const string M_fillInvite = "fillInvite";
        public const string M_fillInviteReward = "fillInviteReward";
        public const string M_receiveInviterReward = "receiveInviterReward";
        public const string M_getUserFriends = "getUserFriends";
        public const string M_receiveBigWinReward = "receiveBigWinReward";
        public const string M_joinAdvanceRank = "joinAdvanceRank";
        public const string M_likeAdvanceRank = "likeAdvanceRank";
        public const string M_getAddUpRechargeActivityInfo = "getAddUpRechargeActivityInfo";
        public const string M_receiveAddUpRechargeReward = "receiveAddUpRechargeReward";
        public const string M_getLuckWayActivityInfo = "getLuckWayActivityInfo";
        public const string M_receiveLuckWayReward = "receiveLuckWayReward";
    }

    /// <summary>Server codes with their own prompt.</summary>
    public static class HttpErrorCode
    {
        /// <summary>
        /// Each name is E_ followed by its value, so number and name have to change together.
        /// </summary>
        public const int E_500 = 500;
        public const int E_4129 = 4129;
        public const int E_4130 = 4130;
        public const int E_4131 = 4131;
        public const int E_4132 = 4132;
        /// <summary>
        /// The codes are not a closed range: 4133 and 4134 have no constant here. Compare with the
        /// single codes, since a test from 4129 to 4135 would catch those two as well.
        /// </summary>
        public const int E_4135 = 4135;
    }
}
