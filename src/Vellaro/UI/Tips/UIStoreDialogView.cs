namespace Vellaro.Match3.Views;

/// The play money store's dialog, above everything else. Its fields are read by its script, which calls `Answer` once,
/// with "buy", "later" or "cancel".
public class UIStoreDialogView : MonoBase
{
    /// Its buttons may lie where the player has just pressed a price, so they stay grey at first.
    private const float SecondsToRead = 1f;

    [Field] private CanvasGroup _buttons = null!;

    public string Price = "";

    /// What is being sold, as named in the order.
    public string Goods = "";

    /// Whether the purse holds too little money. That changes when the player cancels another payment.
    public Func<bool>? IsShort;

    public Action<string>? Answer;

    /// The back key cancels the purchase.
    public override bool MobileBackDismiss() => CallLua<bool>("MobileBackDismiss");

    public void Ask()
    {
        _buttons.Interactable = false;
        TansyTools.Instance.DOLateExec(SecondsToRead, Object, () => _buttons.Interactable = true);
        ListenToBackKey();
        CallLua("Ask");
    }
}
