namespace Vellaro.Match3.Managers;

/// <summary>Looks up and updates the hall client's data on current events. `type` is an `ActivityType` value.</summary>
public class Ver2ActivityManager : Singleton<Ver2ActivityManager>
{
    private static List<ActivityInfoListV2>? Items => HttpService.Instance.Ver2ActivityInfos?.items;
    private static long Now => TansyTools.Instance.GetTimeStamp(false);

    public ActivityInfoListV2? GetActivityInfoList(int type) => Items?.Find(item => (int)item.activityId == type);

    public void UpdateActivityInfo(int type, ActivityInfoListV2? rewardActivityInfo)
    {
        if (Items is not { } items || rewardActivityInfo == null)
            return;
        var place = items.FindIndex(item => (int)item.activityId == type);
        if (place < 0)
            items.Add(rewardActivityInfo);
        else
            items[place] = rewardActivityInfo;
    }

    public void RemoveActivityInfo(int type)
    {
        if (GetActivityInfoList(type) is { } item)
            Items!.Remove(item);
    }

    public bool IsActivityClosed(int type) => GetActivityInfoList(type) is not { } item || item.endTime < Now;
    public long GetActEntTime(int aid) => GetActivityInfoList(aid)?.endTime ?? 0;

    /// <summary>Whether it is running, or still shown after its end.</summary>
    public bool IsActivityShowTime(int aid) => GetActivityInfoList(aid) is { } item && Now < item.endTime + item.showTime;

    /// <summary>How many pieces fly for a prize of this size.</summary>
    public int PrizeCount(int Count) => AnimationManager.PrizeCount(Count);
}
