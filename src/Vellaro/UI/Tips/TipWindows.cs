namespace Vellaro.Match3.Views;

/// <summary>The two-button form of the common tip.</summary>
public class OpenParams
{
    public string title = "";
    public string content = "";
    public string btnContent = "";
    public Action? onClick;
    public bool needRightBtn;
    public string rightBtnContent = "";
    public Action? onRightClick;
}

/// <summary>A line of text that floats up and away.</summary>
public class UITextTips : Component
{
    [Field] public Label? _tipText;
    [Field] public ClipPlayer? _sAnim;

    public Tween? TweenTime;

    public void ShowTip(string txt) => Script()?.CallAction("ShowTip", txt);
    public void Close() => Script()?.CallAction("Close");

    private LuaObjectBehaviour? Script()
    {
        var script = GetComponent<LuaObjectBehaviour>();
        script?.InitBinder();
        return script;
    }
}
