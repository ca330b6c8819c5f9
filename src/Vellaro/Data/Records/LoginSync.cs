namespace Vellaro.Match3.Datas;

/// Answers that the server sends along with the login, so that the lobby opens without further requests.
public class LoginSyncData
{
    public int code;
    public LoginSyncDetail? data;
}

public class LoginSyncDetail
{
    public SInitInfoResult? initInfo;
    public SGetCommodityResult? shop;
    public GetGiftReturn? loginGift;
    public RewardActivityResult? season;
    public AdStageRewardData? stageReward;
    public InviteFriendsCodeData? invite;
    public ActivityInfoV2? activityList;
    public RewardActivitysResult? activityInfo;
    public SeasonPassResult? seasonPass;
    public HighLadderConfigs? matchConfig;
    public SPapaUserData? ClimbLadder;
}
