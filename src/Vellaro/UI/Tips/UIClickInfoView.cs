namespace Vellaro.Match3.Views;

/// <summary>Explains an item until the next press or drag, or until Tab goes on to another button.</summary>
public class UIClickInfoView : MonoBase
{
    [Field] private SceneObject? _background;
    [Field] private Label? _infoText;

    private bool isCheckDragHideSelf;
    private bool isCheckDownHideSelf = true;

    /// <summary>For its script.</summary>
    public List<Tween> _allTweens = [];

    public void showClickInfo(int dataId, int count = 0, float scale = 1f)
    {
        Object.SetActive(true);
        CallLuaWith("showClickInfo", [dataId, count, scale]);
    }

    public void ShowLocalizInfo(string localizKey, float scale = 1f)
    {
        Object.SetActive(true);
        CallLuaWith("ShowLocalizInfo", [localizKey, scale]);
    }

    public void Cleaninfo() => CallLua("Cleaninfo");
    public void Hide() => CallLua("Hide");
    public void SetCheckDragHideSelfState(bool state) => isCheckDragHideSelf = state;
    public void SetCheckDownHideSelfState(bool state) => isCheckDownHideSelf = state;

    public override bool MobileBackDismiss()
    {
        Hide();
        return true;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        ListenToBackKey();
    }

    protected override void OnDisabled()
    {
        OnRemovePopupOpenedRecord();
        base.OnDisabled();
    }

    protected override void OnUpdate()
    {
        var phase = Pointer.Press?.Phase;
        if (isCheckDragHideSelf && phase == TouchPhase.Moved || isCheckDownHideSelf && (phase == TouchPhase.Began || Keys.IsPressed(Key.Tab)))
            Hide();
    }
}
