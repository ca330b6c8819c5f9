namespace Vellaro.Server.Hall;

/// What answers a request. An open one needs no login.
internal sealed record Endpoint(Func<Call, object?> Answer, bool IsOpen = false);

/// Everything that the hall can be asked.
internal static class HallEndpoints
{
    private static readonly object Nothing = new { };

    public static readonly Dictionary<string, Endpoint> All = new()
    {
        ["UserService/getUserInfoMatch"] = new(Accounts.LogIn, IsOpen: true),
        ["UserService/getUserGeneralInfo"] = new(Accounts.Describe),
        ["UserService/modifyAvatar"] = new(Accounts.ChangeAvatar),
        ["TeamService/updateNickNameV2"] = new(Accounts.ChangeName),
        ["TeamService/updateUserInfoV2"] = new(Accounts.ChangeName),
        ["NotificationService/listNotificationNew"] = new(_ => new { before = Array.Empty<object>(), after = Array.Empty<object>() }),

        ["MatchService/getMatchInitInfo"] = new(Lobby.Open),
        ["MatchService/getSpecialUnlockInfo"] = new(_ => Lobby.SpecialModes),
        ["MatchService/getUserRankV2"] = new(Lobby.Rank),
        ["SkinService/useSkin"] = new(Lobby.WearSkin),
        ["MatchActivityService/getActivityInfo"] = new(_ => new { activityList = Array.Empty<object>() }),
        ["ActivityV2Service/findActivityList"] = new(_ => new { items = Array.Empty<object>() }),
        ["GiftBagService/loginGift"] = new(_ => new { list = Array.Empty<object>(), param = Array.Empty<object>() }),
        ["FriendService/getFacebookFriendList"] = new(_ => Array.Empty<object>()),

        ["MatchService/getShopInfo"] = new(Shop.List),
        ["MatchService/buyGoods"] = new(Shop.Buy),

        ["MatchService/applyMatch"] = new(Battles.FindOpponent),
        ["UserService/cancelMatch"] = new(Battles.StopFinding),
        ["MatchMoreService/getMatchBattleInitInfo"] = new(Battles.MeetComputer),
        ["MatchMoreService/dealMatchStartInfo"] = new(Battles.Begin),
        ["BattleService/getBattleSettleInfo"] = new(Battles.Settle),
        ["MatchService/matchTrainSettle"] = new(_ => Nothing),
    };
}
