namespace Vellaro.Match3.Presenters;

public enum WindowQueueType
{
    None,
    Single,
    Normal,
}

/// <summary>A popup waiting for its turn.</summary>
public class WindowData
{
    /// <summary>The lowest is shown first. Also the serial of the popup's rule.</summary>
    public int Order;
    public PopupWindowType WinType;
    public string PopName = "";

    /// <summary>Opened by the player, not pushed by the game.</summary>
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

/// <summary>How much of its limits a popup has used up.</summary>
[Serializable]
public class PopWindowData
{
    public int serial;

    /// <summary>Not allowed again before this time, in milliseconds since 1970; 0 for no restriction.</summary>
    public long time_interval;

    /// <summary>How many battles the player had played when the popup was last allowed.</summary>
    public int games_interval;

    /// <summary>How often the popup was allowed today.</summary>
    public int daily_limit;
    public string? pop_name;
}

[Serializable]
public class PopWindowDataList
{
    public List<PopWindowData> PopWindowDatas = [];
}
