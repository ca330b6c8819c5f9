namespace Vellaro.Match3.Datas;

// The sign-in calendar.

public class SSignParam : SCommonParam
{
    public int type, signDay, missDay = -1;
}

public class SignInfo : SBaseResult
{
    public int currentDay, signCount;
    public long signFreshTime;
    public List<SignRewardInfo>? daySignList, monthSignList;
}

public class SignRewardInfo
{
    public int day, status;
    public List<BaseCommodity>? rewardList;
}
