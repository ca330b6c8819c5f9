using System.Collections;
using System.Text.Json;

namespace Vellaro.Tools;

public enum UpdateState
{
    NoNeedUpdate = 1,
    UpdateFailed,
    UpdateSuccessed,
}

/// Finds out what a new catalog brings, downloads it, and switches to it. Downloaded files are shared by all windows, carry
/// their hash in their name, and are kept only when they match it.
public class CatalogManager : OrrinSingleton<CatalogManager>
{
    private readonly List<(WeakReference<SceneObject> Owner, AssetHandle Handle)> _handles = [];
    private ContentCatalog? _next;
    private string _source = "";
    private float timeTemp;

    /// Bytes that the last check found missing.
    public long totalDownloadSize;

    /// Addresses that the last check found new or changed.
    public List<string> updateKeyList = [];

    /// Seconds between two looks for handles whose owners have gone.
    public float ReleaseCheckTime = 60f;

    private static string Downloads => Folders.Shared + "/bundles";

    /// Content changes what the program does: it comes from this machine or over a checked connection.
    public static bool IsTrusted(string address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri) && (uri.Scheme == Uri.UriSchemeHttps || uri.IsLoopback);

    public void CheckUpdateSize(string catalogPath, Action<UpdateState>? finishedAction, Action<string, string>? SavePointAction)
    {
        (totalDownloadSize, _next) = (0, null);
        updateKeyList.Clear();
        SavePointAction?.Invoke("LoadCatalog", $"{{\"CatalogPath\": \"{catalogPath}\"}}");
        try
        {
            _next = ContentCatalog.Load(catalogPath);
        }
        catch (Exception e) when (e is IOException or JsonException or FormatException or KeyNotFoundException or InvalidOperationException)
        {
            Log.Error($"The new catalog does not read: {e.Message}");
            finishedAction?.Invoke(UpdateState.UpdateFailed);
            return;
        }
        updateKeyList.AddRange(_next.ChangesTo(Assets.Catalog));
        SavePointAction?.Invoke("GetUpdateList", Json.Write(updateKeyList));
        totalDownloadSize = Missing(_next).Sum(bundle => bundle.Size);
        SavePointAction?.Invoke("GetUpdateSize", $"{{\"UpdateSize\": \"{totalDownloadSize}\"}}");
        finishedAction?.Invoke(updateKeyList.Count == 0 ? UpdateState.NoNeedUpdate : UpdateState.UpdateSuccessed);
    }

    /// The bundles lie beside the catalog. What arrived before a failure need not come again.
    public void DownloadUpdate(string catalogPath, Action<UpdateState>? finishedAction, Action<float>? updateAction, Action<string, string>? SavePointAction)
    {
        if (_next == null || updateKeyList.Count == 0)
        {
            Log.Info("Update asset is empty.");
            finishedAction?.Invoke(UpdateState.NoNeedUpdate);
            return;
        }
        _source = catalogPath[..(catalogPath.LastIndexOf('/') + 1)];
        SavePointAction?.Invoke("OnDownloadUpdateBegin", "{}");
        StartRoutine(IEDownload(_next, updateAction, state =>
        {
            SavePointAction?.Invoke("OnDownloadUpdateEnd", "{}");
            finishedAction?.Invoke(state);
        }));
    }

    /// False when something of the catalog is not on this device.
    public bool UseDownloaded(string catalogPath)
    {
        try
        {
            var catalog = ContentCatalog.Load(catalogPath);
            if (Missing(catalog).Any())
                return false;
            Assets.Use(catalog, Downloads, ContentFolder.Find());
            return true;
        }
        catch (Exception e) when (e is IOException or JsonException or FormatException or KeyNotFoundException or InvalidOperationException)
        {
            Log.Error($"The downloaded catalog does not read: {e.Message}");
            return false;
        }
    }

    public void ClearCache() => ClearCache(null);

    /// Goes back to what came with the program. Files that another window uses stay.
    public void ClearCache(Action? onFinished)
    {
        Assets.Open(ContentFolder.Find(), true);
        var used = Directory.EnumerateFiles(Folders.Shared, "cached_catalog.json", SearchOption.AllDirectories)
            .SelectMany(path => ContentCatalog.Load(path).Bundles).Select(bundle => bundle.File).ToHashSet();
        if (Directory.Exists(Downloads))
            foreach (var file in Directory.EnumerateFiles(Downloads))
                if (!used.Contains(Path.GetFileName(file)))
                    File.Delete(file);
        onFinished?.Invoke();
    }

    /// Releases the handle some time after its owner has gone.
    public void AddHandleWeakRef(SceneObject? target, AssetHandle handle)
    {
        if (target.Alive() && handle is { IsValid: true, Status: not LoadStatus.Failed })
            _handles.Add((new(target), handle));
    }

    protected override void OnUpdate()
    {
        timeTemp += Time.Delta;
        if (timeTemp <= ReleaseCheckTime)
            return;
        timeTemp %= ReleaseCheckTime;
        _handles.RemoveAll(pair =>
        {
            if (pair.Owner.TryGetTarget(out var owner) && owner.Alive())
                return false;
            pair.Handle.Release();
            return true;
        });
    }

    private IEnumerator IEDownload(ContentCatalog catalog, Action<float>? updateAction, Action<UpdateState> finished)
    {
        long arrived = 0;
        foreach (var bundle in Missing(catalog).ToArray())
        {
            byte[]? bytes = null;
            var isOver = false;
            HttpService.Instance.HttpUtil.DownBytes(_source + bundle.File, got => (bytes, isOver) = (got, true), (_, _) => isOver = true,
                HttpRetryType.SilentLimitRetry);
            while (!isOver)
            {
                updateAction?.Invoke(arrived / (float)totalDownloadSize);
                yield return null;
            }
            if (bytes == null || !Keep(bundle, bytes))
            {
                finished(UpdateState.UpdateFailed);
                yield break;
            }
            arrived += bundle.Size;
            updateAction?.Invoke(arrived / (float)totalDownloadSize);
        }
        Assets.Use(catalog, Downloads, ContentFolder.Find());
        finished(UpdateState.UpdateSuccessed);
    }

    private static bool Keep(BundleFile bundle, byte[] bytes)
    {
        if (!bundle.Matches(bytes))
        {
            Log.Error($"{bundle.File} came broken");
            return false;
        }
        try
        {
            SafeFile.Write(Path.Combine(Downloads, bundle.File), bytes);
            return true;
        }
        catch (IOException e)
        {
            Log.Error($"{bundle.File} could not be kept: {e.Message}");
            return false;
        }
    }

    private static IEnumerable<BundleFile> Missing(ContentCatalog catalog)
    {
        var shipped = ContentFolder.Find();
        return catalog.Bundles.Where(bundle => !IsThere(shipped, bundle) && !IsThere(Downloads, bundle));
    }

    /// Names tell the content; the length tells a file that was cut short.
    private static bool IsThere(string folder, BundleFile bundle) =>
        new FileInfo(Path.Combine(folder, bundle.File)) is { Exists: true } file && file.Length == bundle.Size;
}
