namespace Vellaro.Match3.Presenters;

/// <summary>How a battle ends: a result arrives, a settlement is requested, or a side gives up.</summary>
public partial class LevelPresenter
{
    private static readonly int[] CodesToLeaveBy = [4300, 4149];

    public void HandleEndBattle(WBattleOverResult? result)
    {
        if (_match3Controller.IsEndState())
            return;
        TakeBackPerks(_match3Controller.PerksPresenter.OrNone()?.All);
        if (_netService.IsLocalAI && result != null)
            BattleInfo.EndInfo = result;
        if (result != null)
            Moments.BattleEnded(result);
        SignalBus.OnSurrender?.Invoke();
    }

    /// <summary>Only battles against the computer are settled here; for the others the scripts ask the server.</summary>
    private bool IsSettledHere =>
        !_netService.IsNetwork && _netService.IsLocalAI && ConfigStateManager.Instance.BattleType != BattleType.TournamentMode;

    private void HandleSettlement(bool isConcede, bool isNormal)
    {
        VLDebug.Log("HandleSettlement");
        TakeBackPerks(_match3Controller.PerksPresenter.OrNone()?.UserPerks);
        if (IsSettledHere)
        {
            Settle(isConcede, isNormal, 0);
            return;
        }
        VLDebug.LogWarning("SyncUserStatus");
        ScriptModules.Tell("Game/Battle/BattleManager", module => module.GetOr<Action>("RefreshPlayerStatus", null)?.Invoke());
    }

    /// <summary>Game/Network/BattleServiceBehaviour adds the battles that are not settled here.</summary>
    private void HandleSurrender()
    {
        VLDebug.Log("HandleSurrender");
        TakeBackPerks(_match3Controller.PerksPresenter.OrNone()?.UserPerks);
        _inputManager.OrNone()?.StopCheckInput();
        if (IsSettledHere)
            Settle(true, false, BattleStoredData.UserSkillCount);
        else
            VLDebug.LogWarning("RequestSurrender");
    }

    public void Settle(bool isConcede, bool isNormal, int skillTimes)
    {
        _inputManager.OrNone()?.StopCheckInput();
        var counts = BattleStoredData.UserMatchCountDict ?? [];
        var report = new SLocalEndInfoParam
        {
            myScore = BattleInfo.UserInfo.Score,
            oppositeScore = BattleInfo.OpInfo.Score,
            concedeStatus = isConcede,
            normalStatus = isNormal,
            roomNo = BattleInfo.InitInfo.roomNo,
            erase3 = counts.GetValueOrDefault(MatchCountType.Match3),
            erase4 = counts.GetValueOrDefault(MatchCountType.Match4),
            erase5 = counts.GetValueOrDefault(MatchCountType.Match5),
            skillTimes = skillTimes,
        };
        _httpService.RequestLocalBattleEndInfo(report, reply => HandleEndBattle(ResultOf(report, reply)), (code, _) =>
        {
            VLDebug.LogError("Local Request Error");
            if (CodesToLeaveBy.Contains(code))
                Guard.Run(() => ScriptModules.AskInstance("Game/Battle/BattleManager", manager =>
                {
                    manager.CallAction("OnHandleBattleTipQuit");
                    return true;
                }));
        });
    }

    /// <summary>Perks that still wait for a choice or a move are not used up.</summary>
    private static void TakeBackPerks(IEnumerable<BasePerksView>? perks)
    {
        foreach (var perk in perks?.Where(p => p.CanTakeBack).ToArray() ?? [])
            perk.TakeBack();
    }

    private static WBattleOverResult ResultOf(SLocalEndInfoParam report, SLocalEndInfoResult reply) => new()
    {
        win = reply.win,
        rewardCup = reply.rewardCup,
        userFire = reply.userFire,
        doubleCup = unchecked((short)reply.reawrdRate),
        coins = reply.coins,
        star = reply.star,
        cardId = reply.cardId,
        settleType = reply.settleType,
        myscore = report.myScore,
        oppositeScore = report.oppositeScore,
        wintype = unchecked((byte)reply.result),
        cup = reply.cup,
        rewardList = reply.ladderReward,
        modelType = reply.modeType,
        isHighScore = reply.isHighScore,
        maxCup = reply.maxCup,
        medalInfos = reply.medalInfos,
        pigStarStatus = reply.pigStarStatus,
        privilegeBonusCoins = reply.privilegeBonusCoins,
    };
}
