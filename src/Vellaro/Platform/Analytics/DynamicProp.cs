/// <summary>Player and device properties that are reported with every event.</summary>
public class DynamicProp(TDStatistics _statistics)
{
    private const double Day = 86_400_000;

    public virtual Dictionary<string, object> GetDynamicSuperProperties()
    {
        var login = HttpService.Instance.LoginResult;
        var team = login?.team;
        if (login != null)
            VLSDKManager.Attribution.SetParameter("cup_number", $"{team?.g_cup ?? 0}");
        return new()
        {
            ["os_version"] = "Android",
            ["channel_id"] = "Google Play",
            ["server_id"] = Vellaro.Match3.Defines.HttpVal.Uri,
            ["account_id"] = _statistics.UID,
            ["role_id"] = _statistics.UID,
            ["role_name"] = _statistics.NickName,
            ["role_cup"] = team?.g_cup ?? 0,
            ["role_coin_total"] = (long)(team?.coin ?? 0),
            ["session_id"] = _statistics.GUID,
            ["season_level"] = 0,
            ["month_card"] = MonthCardDays,
            ["current_season"] = "Load Fail",
            ["ram"] = Orrin.App.MemoryMegabytes,
            ["like_total"] = login?.likeNum ?? 0,
            ["team_id"] = $"{team?.tid ?? 0}",
            ["keep_time"] = (float)Time.RealSinceStart,
            ["channel"] = "Overseas",
        };
    }

    /// <summary>The last event comes when the components that tell the time have gone.</summary>
    private static int MonthCardDays => HttpService.Instance.InitInfo?.monthlyCard is { } card
        ? Math.Max(0, (int)((card.expireTime - Time.UtcNow.ToUnixTimeMilliseconds()) / Day) + 1)
        : 0;
}
