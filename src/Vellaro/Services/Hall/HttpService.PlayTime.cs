using System.Collections;
using System.Globalization;

namespace Vellaro.Match3.Services;

// On an account's first day, ten, thirty and sixty minutes of play are reported, once each.
public partial class HttpService
{
    private const string _inGameDuration = "UserInGameDuration", _adjustLogIdx = "_adjustLogIdx";
    private const int Seconds = 5;

    private static readonly (long Played, StatisticsEventType Event)[] Milestones =
    [
        (600_000, StatisticsEventType.zogame_playtime_morethan10m),
        (1_800_000, StatisticsEventType.zogame_playtime_morethan30m),
        (3_600_000, StatisticsEventType.zogame_playtime_morethan60m),
    ];

    private long _userCreateTime;
    private IEnumerator? _timeoutTweener;

    private void StartCountingPlayTime()
    {
        Preferences.SetString(_inGameDuration, Now);
        Preferences.SetInt(_adjustLogIdx, 0);
    }

    private void ReportPlayTime()
    {
        if (Preferences.GetInt(_adjustLogIdx, 0) < Milestones.Length)
            _timeoutTweener = TansyTools.Instance.LoopExec(Seconds, CountPlayTime, false);
    }

    private void StopPlayTime() => TansyTools.Instance?.StopExec(ref _timeoutTweener);

    private void CountPlayTime()
    {
        _ = long.TryParse(Preferences.GetString(_inGameDuration, Now), out var until);
        until += Seconds * 1000;
        Preferences.SetOften(_inGameDuration, until.ToString(CultureInfo.InvariantCulture));

        var reached = Preferences.GetInt(_adjustLogIdx, 0);
        if (reached < Milestones.Length && until - _userCreateTime >= Milestones[reached].Played)
        {
            SignalBus.OnLogD1Player?.Invoke(Milestones[reached].Event);
            Preferences.SetInt(_adjustLogIdx, ++reached);
        }
        if (reached >= Milestones.Length)
            StopPlayTime();
    }

    private static string Now => TansyTools.Instance.GetTimeStamp(false).ToString(CultureInfo.InvariantCulture);
}
