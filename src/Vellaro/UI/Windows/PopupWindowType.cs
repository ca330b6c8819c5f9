namespace Vellaro.Match3.Types;

/// <summary>The popups of the queue, which files them under these names.</summary>
public enum PopupWindowType
{
    LuaExtension = -1, Unknown = 0, SeasonEnd, Sign, HighLadder, BackGift, CoinGift, IceBreakGift, LoginGift, OnfireGift,
    SeasonPassGift, StageGift, CardSelectGift, WinStreak, SeasonPass, Spin, TimeRank, PiggyBank, BigWinner, Facebook,
    Praise, RichMan, GrandTotal, SuperSale, FriendView, GrandTotalDefualt, TeamHelpAskCard, RedeemCode, RewardView,
    TearView, DoubleView, BigRView, SkinView, LocalIce, PerksGiftView, LocalSelect, CommonReward, AdCardViewTip,
    SeasonInfoView, InviteFrendsRewardView, PapaLadder, AdStageReward, SkinInfoView, LotteryTicket, AdvanceRank,
    RankGiftView, LayoutConfirmView, LoginGift_Season, LoginGift_Activity, StageGift_Season, StageGift_Activity,
    StageGift_Daily, ReceiveFriendStickers, StageGift_Grow, NewUISeasonPassView, JoinOrLeaveTeam, Zo_LoginGift,
    Yq_LoginGift, ChangeAccountView, IceLogin, BoxRateView,
}

/// <summary>Which part of the lobby's main screen a view hides.</summary>
public enum HideType
{
    None,
    HideBottom,
}
