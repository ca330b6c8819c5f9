namespace Vellaro.Tools;

/// <summary>Callbacks for an update of the program.</summary>
public class AppUpdateStateCallback
{
    /// <summary>Whether one is needed, whether it is forced, its size and version, and how to continue.</summary>
    public Action<bool, bool, ulong, string, Action?>? OnNeedUpdate;
    public Action? OnUpdateSuccess;
    public Action<Action?>? OnInstallApk;

    /// <summary>Whether it is an error, its code and text, and how to retry.</summary>
    public Action<bool, int, string, Action?>? OnUpdateMessageBoxInfo;
    public Action<string>? OnNoticeChangeSourceVersion;

    /// <summary>A text, the current and total bytes, whether it is a download, the speed and the state.</summary>
    public Action<string, long, long, bool, float, int>? OnUpdateProgress;
}

/// <summary>Holds the listeners of a program update. Scripts do the update itself by replacing the empty operations here.</summary>
public class AppUpdateChecker
{
    public enum UpdateType
    {
        App,
        Resource,
        Fix,
        FirstExtract,
    }

    private AppUpdateStateCallback? _callback = new();

    public bool IsExitUpdate => true;

    public void AddOnNeedUpdate(Action<bool, bool, ulong, string, Action?>? one) => _callback?.OnNeedUpdate += one;
    public void RemoveOnNeedUpdate(Action<bool, bool, ulong, string, Action?>? one) => _callback?.OnNeedUpdate -= one;
    public void AddOnUpdateSuccess(Action? one) => _callback?.OnUpdateSuccess += one;
    public void RemoveOnUpdateSuccess(Action? one) => _callback?.OnUpdateSuccess -= one;
    public void AddOnInstallApk(Action<Action?>? one) => _callback?.OnInstallApk += one;
    public void RemoveOnInstallApk(Action<Action?>? one) => _callback?.OnInstallApk -= one;
    public void AddOnUpdateMessageBoxInfo(Action<bool, int, string, Action?>? one) => _callback?.OnUpdateMessageBoxInfo += one;
    public void RemoveOnUpdateMessageBoxInfo(Action<bool, int, string, Action?>? one) => _callback?.OnUpdateMessageBoxInfo -= one;
    public void AddOnNoticeChangeSourceVersion(Action<string>? one) => _callback?.OnNoticeChangeSourceVersion += one;
    public void RemoveOnNoticeChangeSourceVersion(Action<string>? one) => _callback?.OnNoticeChangeSourceVersion -= one;
    public void AddOnUpdateProgress(Action<string, long, long, bool, float, int>? one) => _callback?.OnUpdateProgress += one;
    public void RemoveOnUpdateProgress(Action<string, long, long, bool, float, int>? one) => _callback?.OnUpdateProgress -= one;

    public void Start(bool bGray, string uid) => _callback?.OnNeedUpdate?.Invoke(false, false, 0, "", null);

    public void Reset()
    {
        if (_callback != null)
            _callback = new();
    }

    public void Destroy() => _callback = null;

    public void Init(string appVersion, string resVersion, string id, string url) { }
    public void SetAppInfo(string appVersion, string resVersion) { }
    public void Exit() { }
    public void ForceExit() { }
    public void ForceInstallApk() { }
}
