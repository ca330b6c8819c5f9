namespace Vellaro.Tools;

/// Takes the events of one channel to whoever stands behind it.
public interface IStatisticsAgent
{
    StatisticsType SType { get; set; }

    /// May fail: the channel is closed then.
    void Init();

    void LogEvent(StatisticsType sType, StatisticsEventType eType, Dictionary<string, object>? paramDict);
    void LogEvent(StatisticsEventType eType, Dictionary<string, object>? paramDict);
    void LogEvent(string eventName);
    void LogEvent(string eventName, Dictionary<string, object>? paramDict);
}
