using System.Text.Json;

namespace Vellaro.Server.Hall;

/// <summary>Answers a request. Open endpoints need no login. For repeated requests, answers are stored if they changed the database
/// or if `IsKept`; others are created again. Some endpoints exist only while the server runs for developers. `SharedBy`:
/// requests for which it returns the same name share one answer for a while. `Before`: what takes so long that others must not wait
/// for it; it gets the request as it came.</summary>
internal sealed record Endpoint(Func<Call, object?> Answer, bool IsOpen = false, bool IsKept = false, bool IsForDevelopers = false,
    Func<Call, string>? SharedBy = null, Func<World, long, byte[], Task>? Before = null);

/// <summary>Everything that clients can request from the hall and the store.</summary>
internal static class HallEndpoints
{
    public static readonly Dictionary<string, Endpoint> All = new()
    {
        ["UserService/getUserInfoMatch"] = new(Accounts.LogIn, IsOpen: true),
        ["UserService/getUserGeneralInfo"] = new(Accounts.Describe),
        ["UserService/modifyAvatar"] = new(Accounts.ChangeAvatar),
        ["TeamService/updateNickNameV2"] = new(Accounts.ChangeName),
        ["TeamService/updateUserInfoV2"] = new(Accounts.ChangeName),
        ["TeamService/addUserItem"] = new(Accounts.ReceiveForConnecting),

        ["MatchService/getMatchInitInfo"] = new(Lobby.Open),
        ["MatchService/getSpecialUnlockInfo"] = new(call => call.World.Rules.Describe(call)),
        ["MatchService/getUserRankV2"] = new(Rankings.List, SharedBy: Rankings.NameOf),
        ["MatchMoreService/getMatchConfigInfo"] = new(Lobby.Config),
        ["NotificationService/listNotificationNew"] = new(News.List),
        ["SkinService/useSkin"] = new(Looks.Wear),

        ["MatchService/applyMatch"] = new(Battles.FindOpponent, IsKept: true),
        ["UserService/cancelMatch"] = new(Battles.StopFinding),
        ["UserService/returnToMatch"] = new(Battles.Return),
        ["MatchMoreService/getMatchBattleInitInfo"] = new(Battles.MeetComputer),
        ["MatchMoreService/dealMatchStartInfo"] = new(Battles.Begin),
        ["BattleService/getBattleSettleInfo"] = new(Battles.Settle, Before: Battles.PlayAgain),
        ["MatchService/matchTrainSettle"] = new(Lessons.Settle),

        ["MatchService/getShopInfo"] = new(Shop.List),
        ["MatchService/buyGoods"] = new(Shop.Buy),
        ["MatchService/buyFreeGoods"] = new(Shop.TakeFree),
        ["MatchService/getCopperCoin"] = new(Shop.Wake),
        ["MatchService/openSpin"] = new(Wheel.Turn),

        ["MatchService/receiveReward"] = new(Prizes.Receive),
        ["MatchService/openBox"] = new(Prizes.DrawAgain),
        ["MatchService/confirmReward"] = new(Prizes.Confirm),
        ["MatchService/confirmLeague"] = new(_ => new { code = 200 }),
        ["MatchMoreService/receiveCommonReward"] = new(Prizes.ReceiveParcel),
        ["MatchActivityService/receiveNewHighLadderReward"] = new(Prizes.ReceiveRoad),
        ["MatchActivityService/getLeagueReward"] = new(Prizes.DescribeSeasonEnd),
        ["MatchActivityService/receiveSeasonReward"] = new(Prizes.ReceiveSeasonEnd),
        ["MatchActivityService/redeemReward"] = new(Prizes.Redeem),

        ["MatchMoreService/getSignInfo"] = new(Signs.Describe),
        ["MatchMoreService/sign"] = new(Signs.Sign),
        ["MatchMoreService/updateStickersStatus"] = new(Album.Place),
        ["MatchMoreService/receiveStickersReward"] = new(Album.Receive),
        ["MatchMoreService/receiveCompensateReward"] = new(Album.SwapSpares),
        ["SeasonPassService/getSeasonInfo"] = new(SeasonPass.Describe),
        ["SeasonPassService/unlockLevel"] = new(SeasonPass.BuyStep),
        ["SeasonPassService/receiveReward"] = new(SeasonPass.Receive),
        ["SeasonPassService/buySeasonPassVIP"] = new(Orders.SettleSeasonPass),

        ["BusinessService/getReward"] = new(Films.Preview),
        ["BusinessService/receiveReward"] = new(Films.Receive),
        ["BusinessService/getStageReward"] = new(Films.DescribeVideos),
        ["BusinessService/receiveStageReward"] = new(Films.ReceiveVideo),

        ["GiftBagService/loginGift"] = new(Offers.List),
        ["GiftBagService/createGift"] = new(Offers.Create),
        ["GiftBagService/getUserGiftBag"] = new(Offers.Show),
        ["GiftBagService/receiveMultiGift"] = new(Offers.TakeStage),

        ["MatchActivityService/getActivityInfo"] = new(Events.OldList),
        ["MatchActivityService/getAssignActivityInfo"] = new(Events.OldShow),
        ["ActivityV2Service/findActivityList"] = new(Events.List),
        ["ActivityV2Service/findActivity"] = new(Events.Show),
        ["ActivityV2Service/receiveReward"] = new(Events.Claim),
        ["ActivityV2Service/receiveBigWinReward"] = new(Events.Draw),
        ["MatchActivityService/receiveWinsReward"] = new(Events.ClaimStreak),
        ["MatchActivityService/unlockWinsActivity"] = new(Events.GoOnWithStreak),
        ["MatchActivityService/joinAdvanceRank"] = new(Events.JoinAdvanceRank),
        ["MatchActivityService/likeAdvanceRank"] = new(Events.LikeAdvanceRank),

        ["TeamService/getTeamListV2"] = new(Teams.List),
        ["TeamService/getTeamInfo"] = new(Teams.Show),
        ["TeamService/getTeamItemsV2"] = new(Teams.Members),
        ["TeamService/creatTeamV2"] = new(Teams.Create),
        ["TeamService/updateTeamV2"] = new(Teams.Update),
        ["TeamService/joinTeamV2"] = new(Teams.Join),
        ["TeamService/leaveTeamV2"] = new(Teams.Leave),
        ["TeamService/getTeamHelpCard"] = new(Teams.HelpCards),
        ["TeamService/sendHelpV2"] = new(Teams.AskForCard),
        ["TeamService/helpV2"] = new(Teams.Help),

        ["FriendService/getFacebookFriendList"] = new(Friends.List),
        ["InviteFriend/getFriendRank"] = new(Friends.Rank),
        ["InviteFriend/getUserFriends"] = new(Friends.Invited),
        ["InviteFriend/getUserInvite"] = new(Friends.Invitation),
        ["InviteFriend/fillInvite"] = new(Friends.Accept),
        ["InviteFriend/fillInviteReward"] = new(Friends.ReceiveSecond),
        ["InviteFriend/receiveInviterReward"] = new(Friends.ReceiveForInvited),

        // The same store under four names.
        ["GoogleService/getOrder"] = new(Orders.Open),
        ["HuaweiService/getOrder"] = new(Orders.Open),
        ["OstrunService/getOrder"] = new(Orders.Open),
        ["GoogleService/purchase"] = new(Orders.Settle),
        ["AppleService/purchase"] = new(Orders.Settle),
        ["HuaweiService/purchase"] = new(Orders.Settle),
        ["OstrunService/purchase"] = new(Orders.Settle),
        ["GoogleService/buyMonthlyCard"] = new(Orders.SettleNewest),
        ["GoogleService/buyProtectCard"] = new(Orders.SettleNewest),

        ["GoogleService/testPay"] = new(Orders.SettleUnpaid, IsForDevelopers: true),
        ["DebugService/give"] = new(Prizes.GiveAnything, IsForDevelopers: true),

        ["store/connect"] = new(PlayMoneyTill.Connect),
        ["store/buy"] = new(PlayMoneyTill.Buy),
        ["store/settle"] = new(PlayMoneyTill.Settle),
        ["store/confirm"] = new(PlayMoneyTill.Confirm),
    };
}
