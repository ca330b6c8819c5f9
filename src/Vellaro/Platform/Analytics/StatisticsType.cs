namespace Vellaro.Tools;

/// <summary>The channel that an event is reported to.</summary>
public enum StatisticsType
{
    Facebook,
    Firebase,
    Adjust,
    Plovers,
}
