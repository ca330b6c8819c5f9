namespace Vellaro.Match3.Views;

/// The dialog of the store of play money, over everything else. What its script reads stands here; it presses `Answer` once, with
/// "buy", "later" or "cancel".
public class UIStoreDialogView : MonoBase
{
    public string Price = "";

    /// What is sold, as the order names it.
    public string Goods = "";

    /// The purse holds less.
    public bool IsShort;

    public Action<string>? Answer;

    public void Ask()
    {
        CallLua("Ask");
        MobileTaskManager.Instance.AddRecordWrapper(new PopupWrapper.Builder().SetPopup(this).Build());
    }
}
