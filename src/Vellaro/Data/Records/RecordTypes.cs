namespace Vellaro.Match3.Datas;

// The numbers below are what servers, tables and scripts agree on.

public enum UserType { Guest, Facebook }

public enum PayType { PAY_TYPE_UNKNOWN, PAY_TYPE_NORMAL, PAY_TYPE_SLOW_CARD }

public enum BattleType
{
    None = -1, NormalMode, SpecialMode, TimeLimitedRankMode, FriendBattleMode, WinStreakMode, TournamentMode,
    MonthlyCardWinStreakMode, SoloMode, CoinMode, RumbleMode, PartyClashMode, TeamSoloMode, CasualMode, BoxingMode,
}

public enum ActivityType
{
    None, League, SeasonPass, TeamTreasureBox = 4, LoginGift, MultiStageGift, TimeLimitedRank, ICE_BREAK, ON_FIRE,
    REPLENISH, RETURN_USER, NEW_CHOICE_CARD, WinStreak, PiggyBank, Tournament, PapaLadder, RichMan, GrandTotal,
    SuperSale, GrandTotalDefualt, LotteryTicket, AdvanceRank = 23, MonthlyCardWinStreak, Team, Solo, Rumble,
}

public enum CommodityType
{
    None, HighLadder, Shop, SelectCard, Buy5, Spine, Watch_video_card, Super_spin, Choice_card_gift_package, League,
    Season_pass, Five_item, Twenty_item, Item_gift, Team_box, Team_req_card, Login_gift, Multi_stage_gift,
    CoinBoxBank, RedeemCode, TimeLimitedRank, Stickers = 23, SignIn, Ice_break, ON_FIRE, REPLENISH, RETURN_USER,
    NEW_CHOICE_CARD, NEW_HIGHLADDER, NEW_SEASON, WINStreak, PiggyBank, GrandTotal, GrandTotalDefualt,
    ChooseCardLayer = 37, OnfireAd, SHOP_FIX_POSITION_SKIN, SKIN_GIFT, RichMan, MonthCard = 43, DoubleGift = 45,
    BannerSelect, LocalIce, PerksPkg, FreeItems = 50, InviteFriends = 54, AdvanceRank = 57, AdvanceRankLike,
    ShopOnfireGift = 101, RecoverPurchase,
}

public enum ShopCommodityType { Single = 1, Blindbox, Multiple, SingleMovie, NewBlindBox }

public enum CostType { Coin = 1, Money }

public enum CardSaleType { None, OneCard, FiveCard = 5 }

/// <summary>State of a selectable perk. Lock: not unlocked yet. Lack: none left.</summary>
public enum PerksUseState { None, Using, Lock, Lack }

public enum TasksType
{
    None, LoseMatch, WinStar2, WinStar3, Tournament, EveryExtraMove, EverySpecialMove, EveryColorCleaner,
    EveryUseSkill, OnFireWin, TriumphOpponent,
}

public enum SpinType { None, NormalSpin = 4, SuperSpin }

public enum TeamPostType { None, Leader, Member, Admin }

/// <summary>Where the player's avatar picture comes from.</summary>
public enum UserIconType { None, BuiltIn, Social }
