using Settlement = Vellaro.Match3.LuaDatas.SLocalEndInfoResult;

namespace Vellaro.Match3.Services;

public partial class HttpService
{
    /// <summary>Settles a battle against the computer.</summary>
    public void RequestLocalBattleEndInfo(SLocalEndInfoParam param, Action<SLocalEndInfoResult>? onSuccess, Action<int, string>? onFail)
    {
        AddCallback(onSuccess, onFail, OnResponseBattleSettleInfo, nameof(OnResponseBattleSettleInfo));
        CallLuaWithParams("SendRequestBattleSettleInfo",
        [
            param.myScore, param.oppositeScore, param.concedeStatus, param.normalStatus, param.roomNo,
            param.erase3, param.erase4, param.erase5, param.skillTimes,
        ]);
    }

    private void OnResponseBattleSettleInfo(HttpServiceCallback callback, int code, string errorMsg)
    {
        RemoveFromCallbackDict(nameof(OnResponseBattleSettleInfo), callback);
        var onFailure = callback.OnFailure as Action<int, string>;
        if (code != (int)HTTPResultCode.SUCCESS)
        {
            onFailure?.Invoke(code, errorMsg);
            return;
        }
        if (callback.OnSuccess == null)
            return;
        SLocalEndInfoResult result;
        try
        {
            using var end = LoadLuaData<Settlement>("GetBattleLocalEndInfoData")
                ?? throw new InvalidOperationException("no settle data");
            result = Read(end);
        }
        catch (Exception e) when (e is InvalidOperationException or InvalidCastException)
        {
            VLDebug.LogError("OnResponseBattleSettleInfo:" + e.Message);
            onFailure?.Invoke(code, errorMsg);
            return;
        }
        (callback.OnSuccess as Action<SLocalEndInfoResult>)?.Invoke(result);
    }

    private static SLocalEndInfoResult Read(Settlement end) => new()
    {
        star = end.star, ladderReward = end.ladderReward, maxCup = end.maxCup, modeType = end.modeType,
        userFire = end.userFire, cardId = end.cardId, isHighScore = end.isHighScore, cup = end.cup, win = end.win,
        settleType = end.settleType, rewardCup = end.rewardCup, coins = end.coins,
        currentRecoverCup = end.currentRecoverCup, fireCount = end.fireCount, fireTime = end.fireTime,
        modelType = end.modelType, protectStatus = end.protectStatus, reawrdRate = end.reawrdRate,
        result = end.result, rewardCoins = end.rewardCoins, userSummaries = end.userSummaries,
        totalCoins = end.totalCoins, totalCup = end.totalCup, medalInfos = end.medalInfos,
        activityList = end.activityList, adCoins = end.adCoins, pigStarStatus = end.pigStarStatus,
        privilegeBonusCoins = end.privilegeBonusCoins,
    };
}
