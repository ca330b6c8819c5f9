namespace Vellaro.Match3.Views;

/// The window for gift codes. All logic is in its script.
public class UIRedeemCode : PopupWindow;
