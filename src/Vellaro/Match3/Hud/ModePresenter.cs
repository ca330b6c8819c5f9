namespace Vellaro.Match3.Views;

/// The battle mode's own displays, shown by a script.
public class ModePresenter : MonoBase
{
    [Field] public Button? _infoBtn;
    [Field] public SceneObject? _infoView;
    [Field] public SceneObject? _infoItemPrefab;
    [Field] public Transform? _modeItemContent;
    [Field] public SceneObject? _modeBountryHunterObj;
    [Field] public Button? _modeItemInfoBtn;
    [Field] public SceneObject? _modeItemInfoView;
    [Field] public SceneObject? _modeItemInfoArrow;
    [Field] public Transform? _midBackImgTansf;
    [Field] public Transform? _modeUILayer;

    /// Free for scripts to use.
    public bool _openstate;
    public Tween? TWWaitClose;

    public override void Init() => GetComponent<LuaObjectBehaviour>()?.CallAction("Init");
}
