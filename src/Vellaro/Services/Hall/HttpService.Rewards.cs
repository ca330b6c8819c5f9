using Failed = System.Action<int, string>;
using Granted = System.Action<Vellaro.Match3.Datas.SPurchaseCommodityResult?>;

namespace Vellaro.Match3.Services;

// Claiming rewards.
public partial class HttpService
{
    public void RequestConfirmReward(SConfirmRewardParam param, Granted? onSuccess, Failed? onFail) =>
        Ask("MatchService", "confirmReward", param, onSuccess, onFail, new() { WarnFirst = true });

    public void RequestRewardData(SGetRewardDataParam param, Granted? onSuccess, Failed? onFail) =>
        Ask("MatchService", "receiveReward", param, onSuccess, onFail);

    public void RequestBoxCoin(SGetRewardDataParam param, Granted? onSuccess, Failed? onFail) =>
        Ask("MatchService", "receiveReward", param, onSuccess, onFail);

    public void RequestStickersPrize(SRewardParam param, Granted? onSuccess, Failed? onFail) =>
        Ask("MatchService", "receiveReward", param, onSuccess, onFail);

    public void RequestHighLadderPrize(SPurchaseHighLadderPrizeParam param, Granted? onSuccess, Failed? onFail) =>
        Ask("MatchService", "receiveReward", param, onSuccess, onFail);

    public void RequestHighLadderPrize(SGetHighLadderPrizeParam param, Granted? onSuccess, Failed? onFail) =>
        Ask("MatchActivityService", "receiveNewHighLadderReward", param, onSuccess, onFail);

    public void RequestSeasonPrize(SGetHighLadderPrizeParam param, Granted? onSuccess, Action<string>? onFail) =>
        Ask("MatchActivityService", "receiveSeasonReward", param, onSuccess, onFail);

    public void RequestSeasonPrize(SSeasonPrizeInfoParam param, Action<GetSeasonPrizeInfo?>? onSuccess, Failed? onFail) =>
        Ask("MatchActivityService", "getLeagueReward", param, onSuccess, onFail);

    public void RequestConfirmLeague(Action<SCommonResult?>? onSuccess, Failed? onFail) =>
        Ask("MatchService", "confirmLeague", new SCommonParam(), onSuccess, onFail);

    public void ReceiveCommonReward(SReceiveCommonParme param, Granted? onSuccess, Failed? onFail) =>
        Ask("MatchMoreService", "receiveCommonReward", param, onSuccess, onFail, new() { EngineLog = true });

    public void GetRedeemReward(SRedeemCodeInfoParam param, Granted? onSuccess, Failed? onFail) =>
        Ask("MatchActivityService", "redeemReward", param, onSuccess, onFail);

    public void UpdataStickersState(SUpdateStickersStatusParam param, Action<SCommonResult?>? onSuccess, Failed? onFail) =>
        Ask("MatchMoreService", "updateStickersStatus", param, onSuccess, onFail);

    public void ReceiveStickersReward(SReceiveStickersRewardParam param, Granted? onSuccess, Failed? onFail) =>
        Ask("MatchMoreService", "receiveStickersReward", param, onSuccess, onFail);

    public void ReceiveCompensateReward(Action<SReceiveCompensateReward?>? onSuccess, Failed? onFail) =>
        Ask("MatchMoreService", "receiveCompensateReward", new SCommonParam(), onSuccess, onFail);

    public void GetMonthCardDayPrize(SWatchAdParam param, Granted? onSuccess, Failed? onFail) =>
        Ask("BusinessService", "receiveReward", param, onSuccess, onFail);

    public void GetWatchAdSpin(SWatchAdParam param, Granted? onSuccess, Failed? onFail) =>
        Ask("BusinessService", "receiveReward", param, onSuccess, onFail);

    public void GetWatchAdRewardByType(SWatchAdParam param, Granted? onSuccess, Failed? onFail) =>
        Ask("BusinessService", "receiveReward", param, onSuccess, onFail);

    public void GetWatchAdByType(SWatchAdParam param, Action<GetRewardItemsParam?>? onSuccess, Failed? onFail) =>
        Ask("BusinessService", "getReward", param, onSuccess, onFail);

    public void GetStageReward(Action<AdStageRewardData?>? onSuccess, Failed? onFail)
    {
        if (!AnsweredAtLogin(login => login.stageReward, onSuccess))
            Ask("BusinessService", "getStageReward", new SGetRewardParam(), onSuccess, onFail, new() { EngineLog = true });
    }

    public void ReceiveStageReward(SCommonIndexParam param, Action<ReceviceStateRewardData?>? onSuccess, Failed? onFail) =>
        Ask("BusinessService", "receiveStageReward", param, onSuccess, onFail, new() { EngineLog = true });

    public void RequestSign(int type, int signDay, int missDay, Granted? onSuccess, Failed? onFail) =>
        Ask("MatchMoreService", "sign", new SSignParam { type = type, signDay = signDay, missDay = missDay }, onSuccess, onFail);
}
