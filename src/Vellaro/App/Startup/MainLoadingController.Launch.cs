using System.Collections;
using System.Text.Json.Nodes;
using Vellaro.Extensions;
using ZEPHEngine;

namespace Vellaro.Match3.Controllers;

// Hands over to the scripts, and reports the start-up's progress.
public partial class MainLoadingController
{
    private const float MaxUpdateProgress = 0.5f;

    private float _curProgress, _preProgress;
    private Launcher? _launcher;

    public void LaunchGameLua(string configJson)
    {
        ReportEvent("CS_LaunchGameLua");
        _tdMgr.OrNone()?.StartRoutine(IEReportLocalIp());
        LuaEnvManager.GetInstance()!.SwitchLoaderToGameStage(() => StartScripts(configJson), _ => LaunchAgain(configJson));
    }

    private void StartScripts(string configJson)
    {
        ReportEvent("CS_LaunchGameLua_ScriptsLoaded");
        _launcher = _launcher.OrNone() ?? new SceneObject("GameLauncher").AddComponent<Launcher>();
        ReportEvent("CS_LaunchGameLua_LauncherStartup");
        try
        {
            _appJson![ResourceVersion] = GetResFinalVersion();
        }
        catch (Exception e)
        {
            VLDebug.LogError($"设置_appJson中的resource_version出错! err:{e}");
        }
        IsLuaReady = true;
        try
        {
            _launcher.Startup("Game/Launcher", _appJson?.ToJsonString() ?? "", configJson);
        }
        catch (Exception e)
        {
            VLDebug.LogError($"The scripts did not start: {e}");
            LaunchAgain(configJson);
        }
    }

    /// <summary>If the scripts fail with downloaded content, the shipped content takes over. If that fails too, the player can try
    /// again.</summary>
    private void LaunchAgain(string configJson)
    {
        if (CustomCatalogUtility.RefuseCachedCatalog())
        {
            ForgetLocalRes();
            // The first attempt stored the version of the downloaded content there.
            _appJson![ResourceVersion] = JsonNode.Parse(_appConfigStr)![ResourceVersion]!.DeepClone();
            CatalogManager.Instance.ClearCache(() => LaunchGameLua(configJson));
            return;
        }
        _updateTip?.Open(UpdateTipType.ResourceUpdateError, 0, null, () => LaunchGameLua(configJson), true, true);
    }

    public void ReportEvent(string eventName) => ReportEvent("client_event", ["event_id", eventName]);
    public void ReportEvent(string eventName, string[] kvs) => _tdMgr.OrNone()?.ReportEvent(eventName, kvs);

    private static void ReportStep(string step, int number, int code = 0, string? error = null) =>
        SignalBus.OnLogOstrun?.Invoke(step, number, error == null ? 0 : 1, code, error == null ? "success" : "", error ?? "", false, false);

    /// <summary>The name service may take ten seconds to answer, so nothing waits for it.</summary>
    private IEnumerator IEReportLocalIp()
    {
        var lookUp = Task.Run(HttpHelper.GetLocalIPv4);
        yield return Wait.Until(() => lookUp.IsCompleted);
        var domain = Uri.TryCreate(VLBuildSettings.EntryUrl, UriKind.Absolute, out var entry) ? entry.Host : "localhost";
        ReportEvent("CS_IPResolver", ["DnsIp", lookUp.IsCompletedSuccessfully ? lookUp.Result : "", "ResolveIp", "", "Domain", domain]);
    }

    /// <summary>The start-up fills the first half of the bar; the scripts fill the rest.</summary>
    public void SetUpdateProgress(float changedProgress, float maxProgress, string content)
    {
        if (!_progressView.Alive())
            return;
        var max = Math.Min(maxProgress, MaxUpdateProgress);
        _curProgress += changedProgress;
        if (content != "")
            VLDebug.Log($"进度----from:{_preProgress}----to:{_curProgress}----max:{max}----{content}");
        _preProgress = _curProgress = Math.Min(_curProgress, max);
        _progressView.SetProgress(_curProgress, true);
    }
}

/// <summary>The scene for players who must log in again. Scripts control it.</summary>
public class ReloadMainLoadingController : Component
{
    [Field] private Image? _logoImg;
}
