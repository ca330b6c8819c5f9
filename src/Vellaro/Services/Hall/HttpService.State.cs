using Vellaro.Match3.Datas;

namespace Vellaro.Match3.Services;

// What scripts and views read and write freely.
public partial class HttpService
{
    public string? DeviceId, Token;
    public LoginSyncData? LuaLoginSyncData;

    // The player, as the last replies tell.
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

    // Unlocked and not shown yet.
    public List<CardCommodity> UnlockNewCards = [];
    public List<BaseCommodity> UnlockNewPerks = [];
    public List<int> _unlockNewbook = [];
    public List<BookConfig> _bookInfo = [];

    // The looks of the player.
    public UserIconType UserIconType;
    public Sprite? UserIcon, UserFBIcon, UserFrame;
    public int UserFrameId;
    public string? FlagName;

    // On fire, win streaks, and what a battle leaves for the lobby.
    public OnFireType? onFireType;
    public bool OnfireStage, Isfire, DayIsFristOnfire, isWinStreak, IsPreWin;
    public int SelfFire, WinStreakState, CrownFromBattle, CoinFromBattle;
    public string? PreBattleRewards;
    public bool BattleExpendMonthCardPop, BattleUseProtectCard;

    // Friend matches and other battles to come.
    public bool FriendReMatch, FriendLeave, CanMatch, IsTournamentRunning;

    // How long the account exists. Set at each login.
    public bool IsLateUser = true, Is1DayUser, Is2DayUser, Is7DayUser;
    /// False where the player's region sees no interstitials.
    public bool ShowInter = true;

    // Marks of the lobby's windows.
    public ActiveState? ActiveState;
    public bool SettingSpinRedPoint, SettingSginRedPoint, SettingCommunityRedPoint;
    public bool ShowShopMovie, IsShowSign, GetLoginGiftOver = true;
    public int HomeActivityRedPointCount, selectSkinIndex = -1;
    public string LastScene = Defines.LastScene.None;

    public string FirebaseToken = "";
    public long SystemTime;
}
