namespace Vellaro.Match3.Presenters;

public enum WindowQueueType
{
    None,
    Single,
    Normal,
}

/// A popup waiting for its turn.
public class WindowData
{
    /// The lowest is shown first. Also the serial of the popup's rule.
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

/// How much of its limits a popup has used up.
[Serializable]
public class PopWindowData
{
    public int serial;

    /// Not allowed again before this time, in milliseconds since 1970; 0 for no restriction.
    public long time_interval;

    /// How many battles the player had played when the popup was last allowed.
    public int games_interval;

    /// How often the popup was allowed today.
    public int daily_limit;
    public string? pop_name;
}

[Serializable]
public class PopWindowDataList
{
    public List<PopWindowData> PopWindowDatas = [];
}
