using System.Globalization;
using System.Text.Json;

namespace Vellaro.Match3.Managers;

/// <summary>The lobby's flags and counters stored on this device.</summary>
public class LocalDataManager : Singleton<LocalDataManager>
{
    private const string
        key_loading_show = "key_loading_show",
        key_ad_card_tip = "key_ad_card_tip",
        key_ad_card_times = "key_ad_card_times",
        key_activity_endTime = "key_activity_endTime_",
        key_activity_isOpen = "key_activity_isOpen_",
        key_adjust_once_event = "key_adjust_once_event",
        key_adjust_coin_overlay = "key_adjust_coin_overlay";

    private const int GetAdCardLimitTime = 3;
    private const int WithoutBadge = 1025;

    /// <summary>Milestones of total spending, and the events reported for players of two and of seven days.</summary>
    private static readonly (long Coins, StatisticsEventType First, StatisticsEventType Second)[] SpentCoins =
    [
        (5000, StatisticsEventType.zo_use_5000coins1_overlay, StatisticsEventType.zo_use_5000coins2_overlay),
        (3000, StatisticsEventType.zo_use_3000coins1_overlay, StatisticsEventType.zo_use_3000coins2_overlay),
        (2000, StatisticsEventType.zo_use_2000coins1_overlay, StatisticsEventType.zo_use_2000coins2_overlay),
        (1000, StatisticsEventType.zo_use_1000coins1_overlay, StatisticsEventType.zo_use_1000coins2_overlay),
        (500, StatisticsEventType.zo_use_500coins1_overlay, StatisticsEventType.zo_use_500coins2_overlay),
    ];

    public int GetLoadingState() => Preferences.GetInt(key_loading_show);
    public void SetLoadingState(int state) => Preferences.SetInt(key_loading_show, state);

    /// <summary>True only the first time.</summary>
    public bool GetAdCardTipsState()
    {
        if (Preferences.GetInt(key_ad_card_tip) == 1)
            return false;
        Preferences.SetInt(key_ad_card_tip, 1);
        return true;
    }

    public int GetAdCardTimes() => Preferences.GetInt(key_ad_card_times, GetAdCardLimitTime);
    public void SetAdCardTimes() => Preferences.SetInt(key_ad_card_times, GetAdCardTimes() - 1);
    public void ResetAdCardTimes() => Preferences.SetInt(key_ad_card_times, GetAdCardLimitTime);

    /// <summary>A dismissed badge returns when the activity runs again.</summary>
    public bool GetActivityRedPointState(int aid) => aid != WithoutBadge && Preferences.GetInt(key_activity_isOpen + aid) switch
    {
        0 => true,
        1 => Number(key_activity_endTime + aid) < TansyTools.Instance.GetTimeStamp(false),
        _ => false,
    };

    public void SetActivityRedPointState(int aid, long endTime)
    {
        Preferences.SetInt(key_activity_isOpen + aid, 1);
        Preferences.SetString(key_activity_endTime + aid, endTime.ToString(CultureInfo.InvariantCulture));
        HttpService.Instance.HomeActivityRedPointCount--;
        SignalBus.OnRefreshActivityPriority?.Invoke();
    }

    public long GetCoinsOverlay() => Number(key_adjust_coin_overlay);

    /// <summary>Counts spent coins until all milestones are reached.</summary>
    public void SetCoinsOverlay(long coins)
    {
        const long enough = 6999;
        var total = GetCoinsOverlay();
        if (total > enough)
            return;
        total += coins;
        var (reached, first, second) = Array.Find(SpentCoins, milestone => total >= milestone.Coins);
        if (reached > 0 && !GetAdjustEventState(first.ToString()))
        {
            SignalBus.OnLogD2Player?.Invoke(first);
            SignalBus.OnLogD7Player?.Invoke(second);
        }
        Preferences.SetString(key_adjust_coin_overlay, total.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>Whether the event was sent before; also marks it as sent.</summary>
    public bool GetAdjustEventState(string evt)
    {
        List<string> sent = [];
        try
        {
            sent = Json.Read<List<string>>(Preferences.GetString(key_adjust_once_event)) ?? [];
        }
        catch (JsonException)
        {
            // An unreadable list starts over, or every event would be sent again and again.
        }
        if (sent.Contains(evt))
            return true;
        Preferences.SetString(key_adjust_once_event, Json.Write(sent.Append(evt)));
        return false;
    }

    private static long Number(string key) => long.TryParse(Preferences.GetString(key, "0"), out var number) ? number : 0;
}
