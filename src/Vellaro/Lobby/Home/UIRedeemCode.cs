namespace Vellaro.Match3.Views;

/// <summary>The window for gift codes. All logic is in its script.</summary>
public class UIRedeemCode : PopupWindow;
