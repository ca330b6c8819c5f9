/// <summary>A scene that leads into a battle set up by a developer.</summary>
public class TestScene : Component
{
    private const float SecondsToBattle = 0.5f;

    private ConfigResourceLoader? _configLoader;

    public void OnClickDebug() { }

    protected override void OnCreated() => VLTimer.CreateInstance();

    protected override void OnStarted()
    {
        VLTimer.CreateInstance().Init(true);
        _configLoader = ConfigResourceLoader.Instance;
        _configLoader.Init();
        TansyTools.Instance.DOLateExec(SecondsToBattle, Object, () =>
        {
            ScriptModules.Tell("Game/UI/Battle/EditorBattle", module => module.CallStaticAction("SetEditorDebugBattle"));
            _configLoader.LoadScene("Match3", nameof(TestScene));
        });
    }
}
