namespace Vellaro.Match3.Views;

// Windows of the season and of events. Their scripts do all; the queue knows them by these types.

public class UIHighLadderViewNew : PopupWindow;

public class UIWinStreakView : PopupWindow
{
    public override void Init() => CallLua("Init");
    public override void Open(bool isPositive) => CallLua("Open", isPositive);
    public override void Close() => CallLua("Close");
}

public class UIPapaLadderView : PopupWindow;
public class UIGrandTotalView : PopupWindow;
public class UIThankGrandTotalView : PopupWindow;

/// The chances of everything that is drawn.
public class UIRateView : PopupWindow;
