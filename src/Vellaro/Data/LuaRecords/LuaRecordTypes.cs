/*
 * Names the numbers that scripts and C# exchange for account, sale, commodity, task and event
 * kinds. A member without an explicit value is one more than the member before it, so inserting or
 * reordering names shifts the later ones and changes what stored numbers mean.
 */
namespace Vellaro.Match3.LuaDatas;

// Values as stored in the scripts' tables. Numbers without a name here are passed through unchanged.

public enum UserType { Guest, Facebook }

/// <summary>
/// Starts at 1, so a default value of 0 is neither Coin nor Money.
/// </summary>
public enum CostType { Coin = 1, Money }

public enum CardSaleType { None, OneCard, FiveCard = 5 }

public enum ShopCommodityType { Single = 1, Blindbox, Multiple, SingleMovie, NewBlindBox }

/// <summary>
/// The gaps matter: Stickers = 23 makes SignIn 24, and ShopOnfireGift = 101 makes RecoverPurchase
/// 102.
/// </summary>
public enum CommodityType
{
    None, HighLadder, Shop, SelectCard, Buy5, Spine, Watch_video_card, Super_spin, Choice_card_gift_package, League,
    Season_pass, Five_item, Twenty_item, Item_gift, Team_box, Team_req_card, Login_gift, Multi_stage_gift,
    CoinBoxBank, RedeemCode, TimeLimitedRank, Stickers = 23, SignIn, Ice_break, ON_FIRE, REPLENISH, RETURN_USER,
    NEW_CHOICE_CARD, NEW_HIGHLADDER, NEW_SEASON, WINStreak, PiggyBank, GrandTotal, GrandTotalDefualt,
    ChooseCardLayer = 37, OnfireAd, SHOP_FIX_POSITION_SKIN, SKIN_GIFT, RichMan, MonthCard = 43, DoubleGift = 45,
    BannerSelect, LocalIce, PerksPkg, FreeItems = 50, InviteFriends = 54, ShopOnfireGift = 101, RecoverPurchase,
}

public enum TasksType
{
    None, LoseMatch, WinStar2, WinStar3, Tournament, EveryExtraMove, EverySpecialMove, EveryColorCleaner,
    EveryUseSkill, OnFireWin, TriumphOpponent,
}

/// <summary>
/// Numbered independently of CommodityType: League is 1 here but 9 there, so never cast between
/// them.
/// </summary>
public enum ActivityType
{
    None, League, SeasonPass, TeamTreasureBox = 4, LoginGift, MultiStageGift, TimeLimitedRank, ICE_BREAK, ON_FIRE,
    REPLENISH, RETURN_USER, NEW_CHOICE_CARD, WinStreak, PiggyBank, Tournament, PapaLadder, RichMan, GrandTotal,
    SuperSale, GrandTotalDefualt, LotteryTicket,
}
