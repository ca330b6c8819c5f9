namespace Vellaro.Test;

/// <summary>Opens a panel when its button is clicked.</summary>
public class TestPanelLoadBehaviour : Component
{
    [Field] public SceneObject? _testPanelPrefab;
    [Field] public Transform? _testPanelParent;
    private SceneObject? _panel;

    /// <summary>Only works once there are scripts to fill the panel.</summary>
    protected override void OnCreated() => GetComponent<Button>()!.Clicked += () =>
    {
        if (_panel.Alive() || MainPageController.Instance == null && Match3Controller.Instance == null)
            return;
        _panel = Templates.Instantiate(_testPanelPrefab!, _testPanelParent);
        var script = _panel.GetComponent<LuaObjectBehaviour>()!;
        script.InitBinder();
        script.Table!.CallAction("Begin");
    };
}
