namespace Vellaro.Match3.Views;

/// <summary>The play money store's dialog, above everything else. Its fields are read by its script, which calls `Answer` once,
/// with "buy", "later" or "cancel".</summary>
public class UIStoreDialogView : MonoBase
{
    /// <summary>Its buttons may lie where the player has just pressed a price, so they stay grey at first.</summary>
    private const float SecondsToRead = 1f;

    [Field] private CanvasGroup _buttons = null!;

    public string Price = "";

    /// <summary>What is being sold, as named in the order.</summary>
    public string Goods = "";

    /// <summary>Whether the purse holds too little money. That changes when the player cancels another payment.</summary>
    public Func<bool>? IsShort;

    public Action<string>? Answer;

    /// <summary>The back key cancels the purchase.</summary>
    public override bool MobileBackDismiss() => CallLua<bool>("MobileBackDismiss");

    public void Ask()
    {
        _buttons.Interactable = false;
        TansyTools.Instance.DOLateExec(SecondsToRead, Object, () => _buttons.Interactable = true);
        ListenToBackKey();
        CallLua("Ask");
    }
}
