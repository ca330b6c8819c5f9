using Vellaro.Extensions;

namespace Vellaro.Test;

/// <summary>Shows which entry service the program uses and which user it logs in as. The code that opens it saves the input.</summary>
public class TestServerEditView : Component
{
    public const string TestDoorServerKey = "testDoorServer";

    [Field] public SceneObject? _resultPnl;
    [Field] public Button? _closeBtn;
    [Field] public Button? _resultBtn;
    [Field] public InputField? _newDoorServerUrl;
    [Field] public InputField? _newSelfUid;

    public Action? OnCloseEditor;

    public static string GetDoorServer() =>
        Preferences.GetString(TestDoorServerKey) is not "" and var own ? own : VLBuildSettings.Text("test_entry_url");

    protected override void OnCreated()
    {
        foreach (var button in new[] { _closeBtn, _resultBtn })
            if (button != null)
                button.Clicked += Close;
    }

    protected override void OnEnabled()
    {
        _newDoorServerUrl?.SetWithoutNotify(GetDoorServer());
        _newSelfUid?.SetWithoutNotify(PersistentService.Instance.LoadSLoginParam()?.uid ?? "");
    }

    private void Close()
    {
        Guard.Run(OnCloseEditor);
        EngineObject.Destroy(Object);
    }
}
