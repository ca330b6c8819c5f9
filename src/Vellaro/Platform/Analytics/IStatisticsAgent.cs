namespace Vellaro.Tools;

/// Delivers the events of one channel to its service.
public interface IStatisticsAgent
{
    StatisticsType SType { get; set; }

    /// May fail; the channel is then closed.
    void Init();

    void LogEvent(StatisticsType sType, StatisticsEventType eType, Dictionary<string, object>? paramDict);
    void LogEvent(StatisticsEventType eType, Dictionary<string, object>? paramDict);
    void LogEvent(string eventName);
    void LogEvent(string eventName, Dictionary<string, object>? paramDict);
}
