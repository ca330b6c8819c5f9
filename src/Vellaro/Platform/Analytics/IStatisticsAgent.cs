namespace Vellaro.Tools;

/// <summary>Delivers the events of one channel to its service.</summary>
public interface IStatisticsAgent
{
    StatisticsType SType { get; set; }

    /// <summary>May fail; the channel is then closed.</summary>
    void Init();

    void LogEvent(StatisticsType sType, StatisticsEventType eType, Dictionary<string, object>? paramDict);
    void LogEvent(StatisticsEventType eType, Dictionary<string, object>? paramDict);
    void LogEvent(string eventName);
    void LogEvent(string eventName, Dictionary<string, object>? paramDict);
}
