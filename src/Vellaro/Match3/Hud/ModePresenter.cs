namespace Vellaro.Match3.Views;

/// <summary>The battle mode's own displays, shown by a script.</summary>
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

    /// <summary>Free for scripts to use.</summary>
    public bool _openstate;
    public Tween? TWWaitClose;

    public override void Init() => GetComponent<LuaObjectBehaviour>()?.CallAction("Init");
}
