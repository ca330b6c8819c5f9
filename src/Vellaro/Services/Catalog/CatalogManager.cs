using System.Collections;

namespace Vellaro.Tools;

public enum UpdateState
{
    NoNeedUpdate = 1,
    UpdateFailed,
    UpdateSuccessed,
}

/// <summary>Checks what is new in a catalog, downloads it and switches to it. Downloaded files are shared by all windows, have
/// their hash in their name, and are kept only if they match it.</summary>
public class CatalogManager : OrrinSingleton<CatalogManager>
{
    private const int MostIdleAttempts = 3;
    private const int LongestPause = 15;
    private const int LongestTransfer = 3600;

    private readonly List<(WeakReference<SceneObject> Owner, AssetHandle Handle)> _handles = [];
    private ContentCatalog? _next;
    private string _source = "";
    private float timeTemp;

    /// <summary>Bytes found missing by the last check.</summary>
    public long totalDownloadSize;

    /// <summary>Addresses that the last check found to be new, changed or in a bundle that is missing.</summary>
    public List<string> updateKeyList = [];

    /// <summary>Where bundles are downloaded from if not from beside their catalog.</summary>
    public string baseBundleURL = "";

    /// <summary>Seconds between checks for handles whose owners are gone.</summary>
    public float ReleaseCheckTime = 60f;

    private static string Downloads => Folders.Shared + "/bundles";

    /// <summary>Content can change what the program does, so it must come from this machine or over a secure connection.</summary>
    public static bool IsTrusted(string address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri) && (uri.Scheme == Uri.UriSchemeHttps || uri.IsLoopback);

    /// <summary>The content that the program came with is always there, and open before the first script runs.</summary>
    public void Initialize(Action<bool>? finishedAction) => finishedAction?.Invoke(Assets.Catalog.Assets.Length > 0);

    public void CheckUpdateSize(string catalogPath, Action<UpdateState>? finishedAction, Action<string, string>? SavePointAction)
    {
        (totalDownloadSize, _next) = (0, null);
        updateKeyList.Clear();
        SavePointAction?.Invoke("LoadCatalog", $"{{\"CatalogPath\": \"{catalogPath}\"}}");
        _next = CustomContentCatalogProvider.Provide(catalogPath);
        if (_next == null)
        {
            finishedAction?.Invoke(UpdateState.UpdateFailed);
            return;
        }
        // Assets that stay the same may have moved to a new bundle.
        var missing = Missing(_next).ToHashSet();
        updateKeyList.AddRange(_next.ChangesTo(Assets.Catalog).Union(_next.Assets.Where(a => missing.Contains(_next.Bundles[a.Bundle])).Select(a => a.Address)));
        SavePointAction?.Invoke("CheckCatalog", "{\"Result\": \"Succeeded\"}");
        if (updateKeyList.Count == 0)
        {
            Use(_next);
            finishedAction?.Invoke(UpdateState.NoNeedUpdate);
            return;
        }
        SavePointAction?.Invoke("UpdateCatalog", "{}");
        SavePointAction?.Invoke("GetUpdateList", Json.Write(updateKeyList));
        totalDownloadSize = missing.Sum(bundle => bundle.Size);
        SavePointAction?.Invoke("GetUpdateSize", $"{{\"UpdateSize\": \"{totalDownloadSize}\"}}");
        finishedAction?.Invoke(UpdateState.UpdateSuccessed);
    }

    /// <summary>The bundles are next to the catalog. Data that arrived before a failure isn't downloaded again.</summary>
    public void DownloadUpdate(string catalogPath, Action<UpdateState>? finishedAction, Action<float>? updateAction, Action<string, string>? SavePointAction)
    {
        if (_next == null || updateKeyList.Count == 0)
        {
            Log.Info("Update asset is empty.");
            finishedAction?.Invoke(UpdateState.NoNeedUpdate);
            return;
        }
        _source = baseBundleURL == "" ? catalogPath[..(catalogPath.LastIndexOf('/') + 1)] : baseBundleURL + "/";
        SavePointAction?.Invoke("OnDownloadUpdateBegin", "{}");
        StartRoutine(IEDownload(_next, updateAction, state =>
        {
            SavePointAction?.Invoke("OnDownloadUpdateEnd", "{}");
            finishedAction?.Invoke(state);
        }));
    }

    /// <summary>Uses a catalog that is already on this device; false if any of its files are missing.</summary>
    public void LoadCatalogFile(string catalogPath, Action<bool>? finishedAction)
    {
        var catalog = CustomContentCatalogProvider.Provide(catalogPath);
        var isWhole = catalog != null && !Missing(catalog).Any();
        if (isWhole)
            Use(catalog!);
        finishedAction?.Invoke(isWhole);
    }

    /// <summary>Deletes the catalog and its hash.</summary>
    public bool ClearCacheCatalog(string catalogPath)
    {
        var path = Folders.Writable(catalogPath);
        if (!File.Exists(path))
        {
            VLDebug.LogWarning($"ClearCacheCatalog:{path} is not exist.");
            return false;
        }
        File.Delete(path);
        File.Delete(CustomCatalogUtility.HashFileOf(path));
        VLDebug.Log($"ClearCacheCatalog:{path} has deleted.");
        return true;
    }

    public void ClearCache() => ClearCache(null);

    /// <summary>Goes back to the content shipped with the program.</summary>
    public void ClearCache(Action? onFinished)
    {
        Assets.Open(ContentFolder.Find(), true);
        RemoveUnused();
        onFinished?.Invoke();
    }

    /// <summary>Keeps files that another window or its next start needs.</summary>
    internal static void RemoveUnused()
    {
        if (!Directory.Exists(Downloads))
            return;
        var used = new HashSet<string>();
        foreach (var path in Directory.GetFiles(Folders.Shared, "*_catalog.json", SearchOption.AllDirectories))
            try
            {
                used.UnionWith(ContentCatalog.Load(path).Bundles.Select(bundle => bundle.File));
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                // Another window is using it, so the files it needs aren't known now. The next update cleans up.
                return;
            }
            catch (Exception e)
            {
                VLDebug.LogWarning($"{path} names no files: {e.Message}");
            }
        foreach (var file in Directory.GetFiles(Downloads, "*.bundle"))
            if (!used.Contains(Path.GetFileName(file)))
                Guard.Run(() => File.Delete(file));
    }

    /// <summary>Releases the handle some time after its owner is gone.</summary>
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
        // Windows share the files: one at a time downloads them, and the others find them there.
        FileStream? turn;
        while ((turn = TakeTurn()) == null)
            yield return null;
        using var end = turn;
        foreach (var bundle in Missing(catalog).ToArray())
        {
            yield return Fetch(_source + bundle.File, PartOf(bundle), bundle.Size, held => updateAction?.Invoke((arrived + held) / (float)totalDownloadSize));
            if (!Keep(bundle))
            {
                finished(UpdateState.UpdateFailed);
                yield break;
            }
            arrived += bundle.Size;
            updateAction?.Invoke(arrived / (float)totalDownloadSize);
        }
        // Parts of updates that were never finished, and never will be.
        if (Directory.Exists(Parts))
            Guard.Run(() => Directory.Delete(Parts, true));
        Use(catalog);
        finished(UpdateState.UpdateSuccessed);
    }

    /// <summary>Large files may come over slow connections: only a stalled one is given up. Whatever has arrived isn't downloaded
    /// again, even after the program was killed.</summary>
    private static IEnumerator Fetch(string address, string path, long size, Action<long> tell)
    {
        var (held, isWhole) = (0L, false);
        var download = new Downloader(address, path, _ => isWhole = true, (_, now, _) => held = now, size);
        for (var idleAttempts = 0; !isWhole && idleAttempts < MostIdleAttempts; idleAttempts++)
        {
            if (idleAttempts > 0)
                yield return Wait.Seconds(idleAttempts);
            var (last, lastChange) = (held, Time.RealSinceStart);
            Guard.Run(() => download.Start(LongestTransfer));
            while (download.IsRunning && Time.RealSinceStart - lastChange < LongestPause)
            {
                yield return null;
                if (held == last)
                    continue;
                (last, lastChange, idleAttempts) = (held, Time.RealSinceStart, 0);
                tell(held);
            }
            download.Dispose();
        }
    }

    private static string Parts => Folders.Data + "/updates";
    private static string PartOf(BundleFile bundle) => $"{Parts}/{bundle.File}";

    private static FileStream? TakeTurn()
    {
        Directory.CreateDirectory(Downloads);
        try
        {
            return File.Open(Downloads + "/.updating", FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException)
        {
            return null;
        }
    }

    /// <summary>False if the file hasn't arrived or is damaged.</summary>
    private static bool Keep(BundleFile bundle)
    {
        var part = PartOf(bundle);
        try
        {
            if (!File.Exists(part))
                return false;
            var bytes = File.ReadAllBytes(part);
            var isGood = bundle.Matches(bytes);
            if (isGood)
                SafeFile.Write(Path.Combine(Downloads, bundle.File), bytes);
            else
                Log.Error($"{bundle.File} came broken");
            File.Delete(part);
            return isGood;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{bundle.File} could not be kept: {e.Message}");
            return false;
        }
    }

    private static void Use(ContentCatalog catalog) => Assets.Use(catalog, Downloads, ContentFolder.Find());

    private static IEnumerable<BundleFile> Missing(ContentCatalog catalog)
    {
        var shipped = ContentFolder.Find();
        return catalog.Bundles.Where(bundle => !IsThere(Downloads, bundle) && !IsThere(shipped, bundle));
    }

    /// <summary>Deletes a damaged download, since its replacement is looked for here first.</summary>
    private static bool IsThere(string folder, BundleFile bundle)
    {
        var path = Path.Combine(folder, bundle.File);
        if (!File.Exists(path))
            return false;
        if (bundle.Matches(path))
            return true;
        Log.Warning($"{path} is damaged");
        if (folder == Downloads)
            Guard.Run(() => File.Delete(path));
        return false;
    }
}
