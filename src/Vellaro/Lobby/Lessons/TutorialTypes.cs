namespace Vellaro.Match3.Types;

/// <summary>Topics explained in the lobby, each with its own steps.</summary>
public enum TutorialTrack
{
    None,
    Team,
    Ladder,
    SeasonPass,
    Sticker,
    StickerTask,
    Perks,
    Shop,
    ForceChangePerks,
    NormalChangePerks,
    ForceBuyPerks,
    AdvanceRank,
}

/// <summary>All steps. Don't change their numbers.</summary>
public enum TutorialType
{
    None,
    TeamTabBtn, TeamUnlockBtn, TeamTagTeam, TeamTagTeamJoin, TeamTagCreate, TeamTagSearch,
    LadderRewardStart, LadderStage1Reward, LadderRewardDoneRoleTip,
    SeasonPassBtn, SeasonPassStarProgress, SeasonPassClaim, SeasonPassBuyBtnTip,
    StickerTabBtn, StickerUnlockBtn, StickerCollectBtn, StickerFirstBook, StickerDragMove1,
    StickerTaskBtn, StickerTaskClickAny,
    PerksChangeBtn, PerksBombBtn, PerksBombInfo, PerksBombPurchase, PerksBombUse, PerksGiftPop,
    Hammer, Shuffle,
    ShopScrollTo, ShopDailySpecialAll, ShopDailySpecialFree, ShopClickSetting, ShopClickSettingSpin,
    ClickPerkesbtn, ClickAvailPerkesBtn, NormalClickPerkes, ClickPerkesBuybtn,
    AdvanceRankJoinBtn, AdvanceRankOpenTip, AdvanceRankOpenTipClick, AdvanceRankCloseTip, AdvanceRankOpenCup, AdvanceRankCloseCup,
    AdvanceRankWrold, AdvanceRankLike, AdvanceRankLikeClick, AdvanceRankEnd,
}
