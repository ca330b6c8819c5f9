using System.Collections;
using Vellaro.Tools.Native;

namespace Vellaro.Match3.Controllers;

// Login for channels that keep their players' accounts themselves. Scripts start it; its tips come with the program and use
// the channel's language.
public partial class MainLoadingController
{
    private const string BuiltInTip = "MonoTipView";
    private const float SecondsBetweenLooks = 0.1f;

    private readonly Dictionary<string, SceneObject> _prefabDict = new(10);
    private UIMonoTipView? _monoTip;

    public void StartKorvathLogin()
    {
        ReportEvent("CS_StartKorvathLogin");
        LeaveKorvath();
        NativeReceiver.OnRecvKorvathLoginState += OnRecvKorvathLoginState;
        NativeReceiver.OnRecvKorvathLoginResult += OnRecvKorvathLoginResult;
        if (NativeTools.IsKorvathInited())
            OpenKorvathLogin();
        else
            OpenCNTip("出错了", "初始化失败，请重新启动", "关闭", App.Quit);
    }

    public void OpenKorvathLogin()
    {
        NativeTools.SendMsg2Korvath("""{"key":"login"}""");
        ReportEvent("CS_KorvathLogin_Opened");
    }

    /// <summary>The account itself arrives through `OnRecvKorvathLoginResult`.</summary>
    public void OnRecvKorvathLoginState(string state)
    {
        var (step, title, content) = state switch
        {
            "LOGIN_SUCCESS" => ("Success", "", ""),
            "LOGIN_FAIL" => ("Failure", "登录失败", "用户登录失败，请重新登陆"),
            "LOGIN_CANCEL" => ("Canceled", "登录取消", "用户登录被取消，请重新登陆"),
            _ => ("UnknownError", "登录失败", "未知错误，请重新登陆"),
        };
        ReportEvent("CS_KorvathLogin_" + step);
        if (title != "")
            OpenCNTip(title, content, "重试", OpenKorvathLogin);
    }

    public void OnRecvKorvathLoginResult(string json)
    {
        ReportEvent("CS_KorvathLogin_DataReceived");
        StartRoutine(IESetKorvathAccountData(json));
    }

    /// <summary>Waits for the scripts, which keep the account.</summary>
    public IEnumerator IESetKorvathAccountData(string json)
    {
        while (LuaEnvManager.GetInstance() is not { IsRunning: true })
            yield return Wait.Seconds(SecondsBetweenLooks);
        ScriptModules.AskInstance(Defines.Lua.ModelManager, models =>
        {
            models.CallAction("CreateKorvathAccountData", json);
            return true;
        });
        ReportEvent("CS_KorvathLogin_SetData2Lua");
    }

    /// <summary>Only one at a time.</summary>
    public void OpenCNTip(string title, string content, string btnContent, Action? onClick)
    {
        if (_monoTip.Alive() || LoadPrefab(BuiltInTip) is not { } template)
            return;
        var tip = _monoTip = Templates.Instantiate(template).GetComponent<UIMonoTipView>();
        tip?.Open(title, content, btnContent, () =>
        {
            // A retry may fail at once, and needs its own tip.
            _monoTip = null;
            onClick?.Invoke();
        });
    }

    public SceneObject? LoadPrefab(string path) => _prefabDict.GetValueOrDefault(path) ?? Assets.Load<SceneObject>(AddressOf(path));

    public void LoadPrefabAsync(string path, Action<SceneObject?> onLoaded)
    {
        if (_prefabDict.TryGetValue(path, out var known))
            onLoaded(known);
        else
            StartRoutine(IELoad(path, onLoaded));
    }

    private IEnumerator IELoad(string path, Action<SceneObject?> onLoaded)
    {
        var load = Assets.LoadAsync<SceneObject>(AddressOf(path));
        yield return load;
        var template = load.Value as SceneObject;
        load.Release();
        if (template != null)
            _prefabDict.TryAdd(path, template);
        onLoaded(template);
    }

    private static string AddressOf(string path) => $"BuiltIn/{path}.prefab";

    private void LeaveKorvath()
    {
        NativeReceiver.OnRecvKorvathLoginState -= OnRecvKorvathLoginState;
        NativeReceiver.OnRecvKorvathLoginResult -= OnRecvKorvathLoginResult;
    }
}
