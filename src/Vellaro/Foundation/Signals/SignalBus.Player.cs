namespace Vellaro.Match3;

public static partial class SignalBus
{
    /// <summary>What the player has, or has won, may have changed. Raised at most once per step, after all changes of that step.</summary>
    public static Action? OnPlayerChanged;

    /// <summary>The player turned out to have bought these goods, by their id, without a window that waited for them: the payment came
    /// late, or was made on another device.</summary>
    public static Action<int>? OnSoldElsewhere;

    // Player data pushed from server replies
    public static Action<long>? OnCoinFromServer;
    public static Action<int>? OnCrownFromServer;
    public static Action<string>? OnChangeNickName;
    public static Action? OnChangeUserIcon;
    public static Action? OnChangeTeamNameNickName;
    public static Action? OnCoinFadeChanged;
    public static Action? OnSpinFadeChanged;
    public static Action? OnSpinCountFadeChanged;
    public static Action? OnNickNameChanged;
    public static Action? OnAvataChanged;
    public static Action? OnFlagChanged;
    public static Action? OnFrameChanged;
    public static Action? OnNavigationBuyCoin;
    public static Action? OnCroemFadeChanged;
    public static Action<CardCommodity>? OnNewCardUnlock;
    public static Action<CardCommodity>? OnCommodityFromServer;
    public static Action<CardCommodity>? OnSelectSkinFromServer;
    public static Action<Commodity>? OnSkinFromServer;
    public static Action<Commodity>? OnProtectCardFromServer;
    public static Action<Commodity>? OnMonthCardFromServer;
    public static Action<BaseCommodity>? OnExpressionFromServer;
    public static Action<CardCommodity>? OnCommodityADDFromLocal;
    public static Action<StickersCommodity>? OnStickersFromServer;
    public static Action<bool, int, SpinType, SpinModel, SpinModel>? OnSpinFromServer;
    public static Action? OnUpdataStickers;
    public static Action<BaseCommodity>? OnRefreshPerksFromServer;

    // Friend matches
    public static Action<FriendMatchData>? OnRequestFriendMatch;
    public static Action<FriendMatchData>? OnReplyFriendMatch;
    public static Action<FriendMatchData>? OnInviteesReady;
    public static Action<FriendMatchData>? OnFriendRematch;

    // Teams
    public static Action<TeamInfoResult, TeamInfoType>? OnTeamInfoOpen;
    public static Action<bool, TeamInfoResult>? OnEditTeamInfo;
    public static Action? OnTeamLeave;
    public static Action? OnCloseTeamInfo;
    public static Action<string>? OnChooseIcon;
    public static Action<long>? OnJoinTeam;
    public static Action<SCreateTeamResult>? OnTeamCreated;
    public static Action? OnUnlockTeam;
}
