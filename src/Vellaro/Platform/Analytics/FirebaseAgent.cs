using System.Collections;
using System.Globalization;

namespace Vellaro.Tools;

/// <summary>Reports to the mobile analytics. Events wait until the kit is ready.</summary>
public class FirebaseAgent : IStatisticsAgent
{
    private const int MostWaiting = 500, MostParameters = 25, LongestText = 100;

    private readonly record struct FirebaseLogEvent(string EventName, Dictionary<string, object>? Dict);

    private readonly Queue<FirebaseLogEvent> _queue = [];
    private EnSDK? _enSDK;
    private bool _isFirebaseAppInited, _isWaiting;

    public StatisticsType SType { get; set; } = StatisticsType.Firebase;

    private bool IsFirebaseAppInited => _isFirebaseAppInited |= _enSDK?.FBApp != null;

    public void Init() => _enSDK = VLSDKManager.Instance.SDK as EnSDK;

    // For scripts to fill.
    public void LogEvent(StatisticsType sType, StatisticsEventType eType, Dictionary<string, object>? paramDict) { }

    public void LogEvent(StatisticsEventType eType, Dictionary<string, object>? paramDict)
    {
        if (eType == StatisticsEventType.pay_finish)
            LogEvent("pay_finish", paramDict);
    }

    public void LogEvent(string eventName)
    {
        if (IsFirebaseAppInited)
            EnSDK.Mobile.Track(eventName, []);
    }

    public void LogEvent(string eventName, Dictionary<string, object>? paramDict)
    {
        if (IsFirebaseAppInited)
        {
            EnSDK.Mobile.Track(eventName, Parameters(paramDict ?? []));
            return;
        }
        if (_queue.Count == MostWaiting)
            _queue.Dequeue();
        _queue.Enqueue(new(eventName, paramDict));
        if (_isWaiting)
            return;
        _isWaiting = true;
        Routines.Start(Wait(), null);
    }

    private IEnumerator Wait()
    {
        while (!IsFirebaseAppInited)
            yield return Orrin.Wait.Seconds(1);
        _isWaiting = false;
        while (_queue.TryDequeue(out var waiting))
            LogEvent(waiting.EventName, waiting.Dict);
    }

    /// <summary>The kit accepts only numbers and short texts.</summary>
    private static List<KeyValuePair<string, object>> Parameters(Dictionary<string, object> about)
    {
        var parameters = new List<KeyValuePair<string, object>>();
        foreach (var (key, value) in about)
            if (parameters.Count < MostParameters && Value(value) is { } taken)
                parameters.Add(new(key, taken));
        return parameters;
    }

    private static object? Value(object? value) => value switch
    {
        null or IDictionary => null,
        int or long or float or double => value,
        bool flag => flag ? "true" : "false",
        _ when Convert.ToString(value, CultureInfo.InvariantCulture) is { Length: > 0 } text => text[..Math.Min(text.Length, LongestText)],
        _ => null,
    };
}
