/*
 * Keeps two catalog files in the data folder, the one in use and a newly fetched one, and moves
 * content from the second to the first only in steps. CheckUpdateSize fetches the remote catalog
 * and its hash, checks them and stores them as new, then leaves the size check to CatalogManager.
 * SetUpdateSucceed turns the new file into the cached one, which InitCatalog loads at a later
 * start. CanStart guards both ends: it runs before a download is stored and again before the
 * cached file is loaded. RefuseCachedCatalog feeds it by recording the hash of a catalog that must
 * not come back.
 */
using System.Collections;

namespace Vellaro.Tools;

/// <summary>The catalogs on this device: the current one and the one being downloaded.</summary>
public static class CustomCatalogUtility
{
    private const string Cached = "cached_catalog.json";
    private const string New = "new_catalog.json";
    private const string EnableFlag = "enable_custom_catalog.txt";

    /// <summary>Holds the hash of the last catalog with which the game failed to start.</summary>
    private const string Refused = "refused_catalog.hash";

    /// <summary>Without this script there is no game.</summary>
    private const string Launcher = "Game/Launcher.bytes";

    public static string GetCachedCatalogFilePath() => Path.Combine(Folders.Data, Cached);
    public static string GetNewCatalogFilePath() => Path.Combine(Folders.Data, New);
    public static string GetEnableFlagFilePath() => Path.Combine(Folders.Data, EnableFlag);

    /// <summary>The last update check found content with which the game cannot start, so the current content stays in use.</summary>
    public static bool IsUpdateUnusable { get; private set; }

    /// <summary>Uses the downloaded content if it is complete, otherwise the content shipped with the program.</summary>
    public static void InitCatalog(Component behaviour, Action<bool>? finishedAction)
    {
        VLDebug.Log("CustomCatalogUtility InitCatalog");
        behaviour.StartRoutine(IEInit(finishedAction));
    }

    /// <summary>Downloads the remote catalog and its hash, and checks for changes.</summary>
    public static void CheckUpdateSize(string remoteCatalogPath, Action<UpdateState>? finishedAction, Action<string, string>? SavePointAction)
    {
        var detail = $"{{\"CatalogPath\": \"{remoteCatalogPath}\"}}";
        var hasFailed = false;
        // Reset for each check, so a later network or disk failure doesn't keep reporting an
        // earlier verdict on the content.
        IsUpdateUnusable = false;
        SavePointAction?.Invoke("Fetch new catalog", detail);
        if (!CatalogManager.IsTrusted(remoteCatalogPath))
        {
            Fail(HttpHelper.DefaultErrorCode, "content comes over https only");
            return;
        }
        string? catalog = null, hash = null;
        var http = HttpService.Instance.HttpUtil;
        // The assignment inside the argument runs before Take does, so Take already sees its own
        // part when it looks whether both have arrived.
        http.DownText(remoteCatalogPath, text => Take("json", catalog = text), Fail, HttpRetryType.SilentLimitRetry);
        http.DownText(HashFileOf(remoteCatalogPath), text => Take("hash", hash = text), Fail, HttpRetryType.SilentLimitRetry);

        void Take(string part, string text)
        {
            SavePointAction?.Invoke($"Fetch new catalog {part} succeed", detail);
            // Runs once per download, in whichever order they finish. If the json comes first,
            // hash is still null and this returns; the hash's own call then goes on with both.
            // After a failure the other part is ignored.
            if (catalog == null || hash == null || hasFailed)
                return;
            // Trim drops a line break at the end of the hash file, which would otherwise make
            // equal hashes differ.
            if (ContentCatalog.HashOf(catalog) != hash.Trim())
            {
                Fail(HttpHelper.DefaultErrorCode, "the catalog is not what its hash says");
                return;
            }
            // Assigns and tests at once: the flag turns true only for a catalog that matches its
            // hash but fails CanStart, never for a failed download.
            if (IsUpdateUnusable = !CanStart(catalog))
            {
                Fail(HttpHelper.DefaultErrorCode, "the game cannot start with the new content");
                return;
            }
            try
            {
                // Written only after both checks, because SetUpdateSucceed promotes whatever lies
                // at this path without checking it again.
                SafeFile.Write(GetNewCatalogFilePath(), catalog);
                SafeFile.Write(HashFileOf(GetNewCatalogFilePath()), hash);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Fail(HttpHelper.DefaultErrorCode, e.Message);
                return;
            }
            // From here on CatalogManager holds finishedAction; Fail is no longer involved in the
            // outcome.
            CatalogManager.Instance.CheckUpdateSize(GetNewCatalogFilePath(), finishedAction, SavePointAction);
        }

        void Fail(int code, string result)
        {
            // Both downloads can fail, but finishedAction must hear of UpdateFailed only once per
            // check.
            if (hasFailed)
                return;
            hasFailed = true;
            var text = $"code: {code}, result: {result}";
            Log.Error(text);
            SavePointAction?.Invoke("Fetch new catalog failed", text);
            finishedAction?.Invoke(UpdateState.UpdateFailed);
        }
    }

    /// <summary>The next start will use the downloaded catalog.</summary>
    public static void SetUpdateSucceed()
    {
        VLDebug.Log("CustomCatalogUtility SetUpdateSucceed");
        if (!File.Exists(GetNewCatalogFilePath()))
            return;
        // Overwrites the previous cached catalog. Until this move the old one stays in place, so
        // an abandoned update leaves the current content usable.
        File.Move(GetNewCatalogFilePath(), GetCachedCatalogFilePath(), true);
        CustomContentCatalogProvider.ClearStaticDatas();
        CatalogManager.RemoveUnused();
    }

    public static void RemoveCachedCatalog() => File.Delete(GetCachedCatalogFilePath());

    /// <summary>Removes downloaded content with which the game failed to start, and remembers to refuse it. False if the game is
    /// using the content shipped with it.</summary>
    public static bool RefuseCachedCatalog()
    {
        if (!File.Exists(GetCachedCatalogFilePath()))
            return false;
        // Recorded before the removal, since the hash is computed from the file about to be
        // deleted. There is room for one hash: a later refusal replaces it.
        SafeFile.Write(RefusedFile, ContentCatalog.HashOf(File.ReadAllText(GetCachedCatalogFilePath())));
        RemoveCachedCatalog();
        return true;
    }

    public static void SetEnabled(bool enabled)
    {
        if (enabled)
            File.WriteAllText(GetEnableFlagFilePath(), "");
        else
            File.Delete(GetEnableFlagFilePath());
    }

    public static bool IsEnabled() => true;

    /// <summary>
    /// Turns "new_catalog.json" into "new_catalog.hash", and works on remote addresses as well as
    /// local paths. A name without ".json" would come back unchanged and so point at the catalog
    /// itself.
    /// </summary>
    internal static string HashFileOf(string catalog) => catalog.Replace(".json", ".hash");

    private static string RefusedFile => Path.Combine(Folders.Data, Refused);

    /// <summary>
    /// False for the refused hash, for text that doesn't parse and for a catalog without the
    /// launcher script. Parse errors are logged and not thrown, so callers need only the result.
    /// </summary>
    private static bool CanStart(string catalog)
    {
        if (File.Exists(RefusedFile) && File.ReadAllText(RefusedFile) == ContentCatalog.HashOf(catalog))
            return false;
        try
        {
            return ContentCatalog.Parse(catalog).Find(Launcher) != null;
        }
        catch (Exception e)
        {
            Log.Error($"The catalog does not read: {e.Message}");
            return false;
        }
    }

    private static IEnumerator IEInit(Action<bool>? finishedAction)
    {
        CustomContentCatalogProvider.ClearStaticDatas();
        // A refused or unreadable catalog is deleted first, so the next test finds no file and
        // nothing is loaded from it.
        if (File.Exists(GetCachedCatalogFilePath()) && !CanStart(File.ReadAllText(GetCachedCatalogFilePath())))
            RemoveCachedCatalog();
        if (File.Exists(GetCachedCatalogFilePath()))
            CatalogManager.Instance.LoadCatalogFile(GetCachedCatalogFilePath(), isWhole =>
            {
                // An incomplete download is dropped, so the next start won't try it again.
                if (!isWhole)
                    RemoveCachedCatalog();
            });
        yield return null;
        // Tells whether the current catalog lists any assets, not whether the downloaded one was
        // used.
        finishedAction?.Invoke(Assets.Catalog.Assets.Length > 0);
    }
}
