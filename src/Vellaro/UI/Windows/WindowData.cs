using Vellaro.Match3.Types;

namespace Vellaro.Match3.Presenters;

public enum WindowQueueType
{
    None,
    Single,
    Normal,
}

/// A popup that waits for its turn.
public class WindowData
{
    /// The lowest comes first; also the serial of the popup's rule.
    public int Order;
    public PopupWindowType WinType;
    public string PopName = "";

    /// Opened by the player, not pushed by the game.
    public bool IsPositive;
    public object? Param;
}

public class WindowOrder
{
    public int Order;
    public PopupWindowType WinType;
}

public class WindowDataComparer : IComparer<WindowData>
{
    public int Compare(WindowData? x, WindowData? y) => (x?.Order ?? 0).CompareTo(y?.Order ?? 0);
}

/// What a popup has used up of its limits.
[Serializable]
public class PopWindowData
{
    public int serial;

    /// Not before this moment again, in milliseconds since 1970; 0 for any.
    public long time_interval;

    /// How many battles the player had played when it was last let through.
    public int games_interval;

    /// How often it was let through today.
    public int daily_limit;
    public string? pop_name;
}

[Serializable]
public class PopWindowDataList
{
    public List<PopWindowData> PopWindowDatas = [];
}
