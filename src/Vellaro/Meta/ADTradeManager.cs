/*
 * Keeps the day's allowances around videos and spins in Preferences and copies most of them into
 * public fields. Init has to run before the fields are read: when a new day has come it first
 * writes the starting values, then it loads whatever is stored. The spin count goes to Preferences
 * at each access, and LockSpinUntil writes the lock time to the field and the store together. The
 * other fields are plain copies, so setting one does not save it.
 */
namespace Vellaro.Match3.Managers;

/// How often videos are offered today. Everything starts afresh on a new day.
public class ADTradeManager : Singleton<ADTradeManager>
{
    public const string
        Key_Ad_This_Day = "ad_this_day",
        Key_Ad_Spin_Times = "ad_spin_times",
        Key_Ad_Spin_Lock_Time = "ad_spin_lock_time",
        Key_Ad_result_games = "ad_result_games",
        Key_Ad_result_show_count = "ad_result_show",
        Key_AD_sign_is_user = "ad_sign_is_use",
        Key_AD_Onfire_Show = "ad_onfire_show",
        Key_AD_Onfire_Time = "ad_onfire_time";
    /// <summary>
    /// Added to the present time stamp, so it has to be in the unit that GetTimeStamp(false) gives.
    /// </summary>
    private const int _spinOnTime = 900_000;

    public int refreshTime, gameLimitTimes, showTimes, isSignUse, onfireShow;
    public long spinLockTime, onfireTime;

    public int spinTimes
    {
        get => Preferences.GetInt(Key_Ad_Spin_Times);
        set => Preferences.SetInt(Key_Ad_Spin_Times, value);
    }

    public void Init()
    {
        if (NewDay.HasCome(Key_Ad_This_Day))
        {
            spinTimes = 3;
            Preferences.SetString(Key_Ad_Spin_Lock_Time, "0");
            Preferences.SetInt(Key_Ad_result_games, 0);
            Preferences.SetInt(Key_Ad_result_show_count, 3);
            Preferences.SetInt(Key_AD_sign_is_user, 0);
            Preferences.SetInt(Key_AD_Onfire_Show, 2);
            Preferences.SetString(Key_AD_Onfire_Time, "0");
        }
        refreshTime = Preferences.GetInt(Key_Ad_This_Day);
        spinLockTime = Stored(Key_Ad_Spin_Lock_Time);
        gameLimitTimes = Preferences.GetInt(Key_Ad_result_games);
        showTimes = Preferences.GetInt(Key_Ad_result_show_count);
        isSignUse = Preferences.GetInt(Key_AD_sign_is_user);
        onfireShow = Preferences.GetInt(Key_AD_Onfire_Show);
        onfireTime = Stored(Key_AD_Onfire_Time);
    }

    /// True while spins remain; the next one then opens after a while.
    public bool UserSpinTimes()
    {
        // From 3, the first two calls leave 2 and 1, start the timer and return true. The third
        // leaves 0, sets the lock time to 0 and returns false, although that spin was used as
        // well.
        spinTimes--;
        if (spinTimes > 0)
            StartTiming();
        else
            LockSpinUntil(0);
        return spinTimes > 0;
    }

    public void StartTiming() => LockSpinUntil(TansyTools.Instance.GetTimeStamp(false) + _spinOnTime);
    public long GetTime() => spinLockTime;
    public bool ShowWatchAdGetSpin() => spinTimes > 0;

    private void LockSpinUntil(long time) => Preferences.SetString(Key_Ad_Spin_Lock_Time, (spinLockTime = time).ToString());
    /// <summary>
    /// Text that does not parse as a long gives 0, the same value that a new day starts with.
    /// </summary>
    private static long Stored(string key) => long.TryParse(Preferences.GetString(key), out var time) ? time : 0;
}
