namespace Vellaro.Match3.Datas;

/// <summary>Answers that a server may send along with the login. As long as the scripts keep them, the lobby needs no requests for them.
/// Our own server sends none.</summary>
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
