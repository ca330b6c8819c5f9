using static Vellaro.Match3.Types.TutorialType;

namespace Vellaro.Match3.Managers;

/// <summary>The steps of each track, and the player's progress.</summary>
public partial class TutorialManager
{
    /// <summary>`Keep` is null where scripts write the progress; `IsRead` is false where it is only needed to show the next step.</summary>
    private sealed record Track(TutorialType[] Steps, Func<TutorialParams, int> Reached, Action<TutorialParams, int>? Keep = null, bool IsRead = true);

    private const int LadderCups = 60, SeasonCups = 500, TeamCups = 900;

    private static readonly Dictionary<TutorialTrack, Track> Tracks = new()
    {
        [TutorialTrack.Ladder] = new([None, LadderRewardStart, LadderStage1Reward, LadderRewardDoneRoleTip], p => p.Ladder, (p, i) => p.Ladder = i),
        [TutorialTrack.SeasonPass] = new([None, SeasonPassBtn, SeasonPassStarProgress, SeasonPassClaim, SeasonPassBuyBtnTip], p => p.SeasonPass, (p, i) => p.SeasonPass = i),
        [TutorialTrack.Sticker] = new([None, StickerTabBtn, StickerUnlockBtn, StickerCollectBtn, StickerFirstBook, StickerDragMove1], p => p.Sticker, (p, i) => p.Sticker = i),
        [TutorialTrack.StickerTask] = new([None, StickerTaskBtn, StickerTaskClickAny], p => p.StickerTask, (p, i) => p.StickerTask = i),
        [TutorialTrack.Shop] = new([None, ShopScrollTo, ShopDailySpecialAll, ShopDailySpecialFree, ShopClickSetting, ShopClickSettingSpin], p => p.Shop, (p, i) => p.Shop = i),
        [TutorialTrack.Perks] = new([None, PerksChangeBtn, PerksBombBtn, PerksBombInfo, PerksBombPurchase, PerksBombUse, PerksGiftPop], p => p.Perks),
        [TutorialTrack.ForceChangePerks] = new([None, ClickPerkesbtn, ClickAvailPerkesBtn, ShopDailySpecialFree], p => p.ForceChangePerkes, IsRead: false),
        [TutorialTrack.NormalChangePerks] = new([None, NormalClickPerkes], p => p.ChangePerkes, IsRead: false),
        [TutorialTrack.ForceBuyPerks] = new([None, ClickPerkesBuybtn], p => p.ForceBuyPerkes, IsRead: false),
    };

    private static readonly Dictionary<TutorialType, string> Reports = new()
    {
        [LadderRewardStart] = "新手引导-60杯天梯奖励-提示进入",
        [LadderStage1Reward] = "新手引导-60杯天梯奖励-提示领取",
        [LadderRewardDoneRoleTip] = "新手引导-60杯天梯奖励-角色气泡提示",
        [SeasonPassBtn] = "新手引导-赛季通行证-高亮进入按钮",
        [SeasonPassStarProgress] = "新手引导-赛季通行证-高亮星星进度",
        [SeasonPassClaim] = "新手引导-赛季通行证-高亮第一个领取",
        [SeasonPassBuyBtnTip] = "新手引导-赛季通行证-高亮付费按钮",
        [PerksChangeBtn] = "新手引导-Perks-高亮Perks选择区",
        [PerksBombBtn] = "新手引导-Perks-高亮Bomb道具",
        [PerksBombInfo] = "新手引导-Perks-高亮Bomb介绍",
        [PerksBombPurchase] = "新手引导-Perks-高亮Bomb免费购买按钮",
        [PerksBombUse] = "新手引导-Perks-高亮Bomb使用按钮",
        [PerksGiftPop] = "新手引导-Perks-弹出Perks购买礼包",
        [ShopScrollTo] = "新手引导-商店-滚动到FreeSpin",
        [ShopDailySpecialAll] = "新手引导-商店-高亮DailySpecial",
        [ShopDailySpecialFree] = "新手引导-商店-高亮FreeSpin",
    };

    private TutorialParams? _progress;

    private static LuaDatas.SLoginResult? Login => HttpService.GetInstance()?.LoginResult;
    private static int MaxCups => Login?.team?.max_cup ?? 0;
    private TutorialParams Progress => _progress ??= PersistentService.Instance.LoadTutorialData()!;

    /// <summary>-1 for a step that is not on the track.</summary>
    public int GetTypeIndex(TutorialTrack track, TutorialType type) => Tracks.TryGetValue(track, out var t) && t.IsRead ? Array.IndexOf(t.Steps, type) : -1;

    public int GetProgress(TutorialTrack track) => track == TutorialTrack.Team ? Progress.Team
        : Tracks.TryGetValue(track, out var t) && t.IsRead ? t.Reached(Progress) : 0;

    public bool IsTutorialDone(TutorialTrack track, TutorialType type) =>
        !enabled || !Tracks.TryGetValue(track, out var t) || t.Keep == null || t.Reached(Progress) >= Array.IndexOf(t.Steps, type);

    /// <summary>Progress never goes back.</summary>
    public void SaveTutorialProgress(TutorialTrack track, TutorialType type)
    {
        if (!enabled || !Tracks.TryGetValue(track, out var t) || t.Keep == null || Array.IndexOf(t.Steps, type) is var i && i <= t.Reached(Progress))
            return;
        t.Keep(Progress, i);
        PersistentService.Instance.SaveTutorialData(Progress);
    }

    public void ShowNextTutorial(TutorialTrack track, TutorialType type, UIRect? maskRect)
    {
        if (!IsShowing)
            ShowNextTutorialNoLimit(track, type, maskRect);
    }

    public void ShowNextTutorialNoLimit(TutorialTrack track, TutorialType type, UIRect? maskRect)
    {
        if (enabled && track != TutorialTrack.Perks && Tracks.TryGetValue(track, out var t) && Array.IndexOf(t.Steps, type) is var i && i >= 1 && i > t.Reached(Progress))
            OnTutorialStart?.Invoke(type, maskRect);
    }

    /// <summary>Whatever the account has already done isn't explained again on a new device.</summary>
    public void RecoveryData()
    {
        if (Login is not { team: { } team } login)
            return;
        if (team.tid >= 1)
            Preferences.SetInt(Defines.NameVal.UnlockTeam, 1);
        if (team.max_cup > LadderCups || login.receiveCup >= LadderCups)
            SaveTutorialProgress(TutorialTrack.Ladder, LadderRewardDoneRoleTip);
        if (team.max_cup >= SeasonCups)
            SaveTutorialProgress(TutorialTrack.SeasonPass, SeasonPassBuyBtnTip);
    }

    public void CompleteAllTutorial()
    {
        SaveTutorialProgress(TutorialTrack.SeasonPass, SeasonPassBuyBtnTip);
        SaveTutorialProgress(TutorialTrack.Ladder, LadderRewardDoneRoleTip);
        SaveTutorialProgress(TutorialTrack.Shop, ShopDailySpecialFree);
        SaveTutorialProgress(TutorialTrack.StickerTask, StickerTaskClickAny);
        SaveTutorialProgress(TutorialTrack.Sticker, StickerDragMove1);
    }

    public bool IsLadderRewardStartDone()
    {
        if (Login is not { } login)
            return false;
        if (!enabled || MaxCups < LadderCups || Progress.Ladder >= GetTypeIndex(TutorialTrack.Ladder, LadderStage1Reward))
            return true;
        if (login.receiveCup < LadderCups)
            return false;
        SaveTutorialProgress(TutorialTrack.Ladder, LadderRewardDoneRoleTip);
        return true;
    }

    /// <summary>True while the prize at the first stage still has to be pointed out: offers must wait.</summary>
    public bool IsTutorialWillForceStarting() => !IsLadderRewardStartDone();

    public bool IsTeamUnlockStartDone() => !enabled || MaxCups < TeamCups || Progress.Team >= 1 || Login?.team?.tid >= 1
        || Preferences.GetInt(Defines.NameVal.UnlockTeam) > 0;

    /// <summary>For scripts to decide.</summary>
    public bool IsShopStartDone() => true;

    public void LogEvent(TutorialType type)
    {
        if (Reports.TryGetValue(type, out var text))
            ThinkingDataManager.Instance.LogNewGuide(text);
    }
}
