namespace Vellaro.Match3.Datas;

// One record for the whole game.

public class ConstantConfig
{
    public string? inviteFriendsCupLevel { get; internal set; }
    public string? friendsInviteRewards1 { get; internal set; }
    public string? friendsInviteRewards2 { get; internal set; }
    public int climbLadderUnlockCup { get; internal set; }
    public string? interConst { get; internal set; }  // "cups,level;cups,level": how often interstitials may appear
    public int guidanceMatchstickMenState { get; internal set; }
    public int popupLimit { get; internal set; }  // globally limited popups queued at once
    public int popupTimesLimit { get; internal set; }  // globally limited popups shown
}
