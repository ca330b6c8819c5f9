namespace Vellaro.Match3.Services;

// Data that scripts and views read and write freely.
public partial class HttpService
{
    public string? DeviceId, Token;
    public LoginSyncData? LuaLoginSyncData;

    // The player's data, according to the last replies.
    public SUserInfo? UserInfo;
    public SInitInfoResult? InitInfo;
    public TeamInfoResult? TeamInfo;
    public SGetCommodityResult? ShopInitInfo;
    public GiftData? StageGiftInfo;
    public ActivityInfoV2? Ver2ActivityInfos;
    public AdStageRewardData? AdStageReward;
    public SNotificationData? NotificationInfo;
    public GetRewardItemsParam? SelectCardViewWatchAdCardList, OnfireWatchAdRewardList;
    public SPurchaseCommodityResult? BattleBuyMonthCard;
    public FriendMatchData? friendMatchData;
    public PlayerRanksResult PersonWorldRanksResult = new(), PersonCountryRanksResult = new();
    public TeamRanksResult TeamRanksResult = new();

    // Unlocked but not shown yet.
    public List<CardCommodity> UnlockNewCards = [];
    public List<BaseCommodity> UnlockNewPerks = [];
    public List<int> _unlockNewbook = [];
    public List<BookConfig> _bookInfo = [];

    // The player's appearance.
    public UserIconType UserIconType;
    public Sprite? UserIcon, UserFBIcon, UserFrame;
    public int UserFrameId;
    public string? FlagName;

    // On fire, win streaks, and what a battle passes on to the lobby.
    public OnFireType? onFireType;
    public bool OnfireStage, Isfire, DayIsFristOnfire, isWinStreak, IsPreWin;
    public int SelfFire, WinStreakState, CrownFromBattle, CoinFromBattle;
    public string? PreBattleRewards;
    public bool BattleExpendMonthCardPop, BattleUseProtectCard;

    // Friend matches and other upcoming battles.
    public bool FriendReMatch, FriendLeave, CanMatch, IsTournamentRunning;

    // The age of the account, set at each login.
    public bool IsLateUser = true, Is1DayUser, Is2DayUser, Is7DayUser;
    /// <summary>False if interstitials aren't shown in the player's region.</summary>
    public bool ShowInter = true;

    // State and badges of the lobby's windows.
    public ActiveState? ActiveState;
    public bool SettingSpinRedPoint, SettingSginRedPoint, SettingCommunityRedPoint;
    public bool ShowShopMovie, IsShowSign, GetLoginGiftOver = true;
    public int HomeActivityRedPointCount, selectSkinIndex = -1;
    public string LastScene = Defines.LastScene.None;

    public string FirebaseToken = "";
    public long SystemTime;
}
