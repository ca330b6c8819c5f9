namespace Vellaro.Tools;

/// The channel that an event is reported to.
public enum StatisticsType
{
    Facebook,
    Firebase,
    Adjust,
    Plovers,
}
