namespace Vellaro.Match3.Views;

// Windows of the season and of events. Their scripts do all the work; the queue knows them by these types.

public class UIHighLadderViewNew : PopupWindow;

public class UIGrandTotalView : PopupWindow;
public class UIThankGrandTotalView : PopupWindow;

