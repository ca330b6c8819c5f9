namespace Vellaro.Match3.Views;

/// <summary>Explains that videos can wake a character; its script does the rest.</summary>
public class UIAdCardView : PopupWindow
{
    [Field] public Button? _closeBtn, _okBtn;

    public override void Init(bool isPositive) => CallLua("Init");
}
