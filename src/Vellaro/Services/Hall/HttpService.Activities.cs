using Failed = System.Action<int, string>;
using Granted = System.Action<Vellaro.Match3.Datas.SPurchaseCommodityResult?>;

namespace Vellaro.Match3.Services;

// Events, the season pass and gift offers.
public partial class HttpService
{
    public void RequestAllActivityInfo(Action<RewardActivitysResult?>? onSuccess, Failed? onFail)
    {
        if (!AnsweredAtLogin(login => login.activityInfo, onSuccess))
            Ask("MatchActivityService", "getActivityInfo", new SCommonParam(), onSuccess, onFail);
    }

    public void RequestActivityInfoV2(Action<ActivityInfoV2?>? onSuccess, Failed? onFail)
    {
        if (!AnsweredAtLogin(login => login.activityList, onSuccess))
            Ask("ActivityV2Service", "findActivityList", new SActivityInfoList(), onSuccess, onFail);
    }

    public void RequestActivityByAid(SOneActivityInfoV2Param param, Action<ActivityInfoListV2?>? onSuccess, Failed? onFail) =>
        Ask("ActivityV2Service", "findActivity", param, onSuccess, onFail);

    public void GetVer2ActivityReward(SGetVer2ReceiveRewardInfoParam param, Granted? onSuccess, Failed? onFail) =>
        Ask("ActivityV2Service", "receiveReward", param, onSuccess + (_ => Moments.EventPaid(param.aid)), onFail);

    public void GetReceiveBigWinReward(SLotteryTicketParam param, Granted? onSuccess, Failed? onFail) =>
        Ask("ActivityV2Service", "receiveBigWinReward", param, onSuccess, onFail);

    public void RequestWinStreak(Granted? onSuccess, Failed? onFail) =>
        Ask("MatchActivityService", "receiveWinsReward", new SCommonParam(), onSuccess + (_ => Moments.EventPaid(ActivityType.WinStreak)), onFail);

    public void RequestCleanWinStreak(Action<SCommonResult?>? onSuccess, Failed? onFail) =>
        Ask("MatchActivityService", "unlockWinsActivity", new SCommonParam(), onSuccess, onFail);

    public void RequestJoinAdvanceRank(Action<RewardActivityResult?>? onSuccess, Failed? onFail) =>
        Ask("MatchActivityService", "joinAdvanceRank", new SCommonParam(), onSuccess, onFail);

    public void RequestLikeAdvanceRank(SLikeAdvanceRankParam param, Action<AdvanceRankLikeRewardData?>? onSuccess, Failed? onFail) =>
        Ask("MatchActivityService", "likeAdvanceRank", param, onSuccess, onFail);

    public void RequestSeasonPass(Action<SeasonPassResult?>? onSuccess, Failed? onFail)
    {
        if (!AnsweredAtLogin(login => login.seasonPass, onSuccess))
            Ask("SeasonPassService", "getSeasonInfo", new SCommonParam(), onSuccess, onFail);
    }

    public void RequestSeasonPassVip(Action<SCommonResult?>? onSuccess, Failed? onFail) =>
        Ask("SeasonPassService", "buySeasonPassVIP", new SCommonParam(), onSuccess, onFail);

    public void RequestSeasonPassLevel(Action<SeasonPassResult?>? onSuccess, Failed? onFail) =>
        Ask("SeasonPassService", "unlockLevel", new SCommonParam(), onSuccess, onFail);

    public void RequestSeasonPassPrize(SGetseasonPassPrizesParam param, Granted? onSuccess, Failed? onFail) =>
        Ask("SeasonPassService", "receiveReward", param, onSuccess, onFail);

    public void RequestLoginGift(Action<GetGiftReturn?>? onSuccess, Failed? onFail)
    {
        if (!AnsweredAtLogin(login => login.loginGift, onSuccess))
            Ask("GiftBagService", "loginGift", new SCommonParam(), onSuccess, onFail);
    }

    public void GetTriggerGift(GetStageGiftPrizeParam param, Action<GetTriggerGiftReturn?>? onSuccess, Failed? onFail) =>
        Ask("GiftBagService", "createGift", param, onSuccess, onFail);

    public void GetUserGiftBag(GetStageGiftPrizeParam param, Action<GetTriggerGiftReturn?>? onSuccess, Failed? onFail) =>
        Ask("GiftBagService", "getUserGiftBag", param, onSuccess, onFail);

    public void RequestStageGiftPrize(GetStageGiftPrizeParam param, Granted? onSuccess, Action<string>? onFail) =>
        Ask("GiftBagService", "receiveMultiGift", param, onSuccess, onFail);

    public void RequestOneActivityInfo(SOneActivityInfoParam param, Action<RewardActivityResult?>? onSuccess, Failed? onFail,
        HttpRetryType type)
    {
        const int noSuchActivity = 4127;
        Ask("MatchActivityService", "getAssignActivityInfo", param, onSuccess, onFail, new()
        {
            Retry = type,
            Title = code => code == noSuchActivity ? $"获取指定活动失败{param.activityId}" : null,
        });
    }
}
