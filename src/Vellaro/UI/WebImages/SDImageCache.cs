using System.Collections;
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;

namespace Vellaro.Tools.UI.VLWebImage;

/// <summary>Caches picture files by address: in memory while the program runs, and in a folder that outlives it.</summary>
public partial class SDImageCache : MonoSingleton<SDImageCache>
{
    private const long MostMemory = 64 << 20;

    /// <summary>Maximum size of the folder in bytes; 0 for no limit.</summary>
    public long maxCacheSize = 50L << 30;

    /// <summary>Days since a file was last shown; 0 for no limit.</summary>
    public int maxCacheAge = 7;

    private readonly OrderedDictionary<string, byte[]> memoryCache = [];
    private readonly OrderedDictionary<string, DiskCacheFetchOperation> loadOperationsQueue = [];
    private string cacheDirectoryPath = "";
    private long _memoryUsed;

    /// <summary>The components waiting for a file that is being read, each with its routine.</summary>
    private sealed class DiskCacheFetchOperation
    {
        public readonly Dictionary<int, Routine> cache = [];
    }

    /// <summary>The callback gets the bytes or null: before this returns, or a frame later if they come from disk.</summary>
    public void QueryImageDataFromCacheForURL(string url, int objectId, VLWebImageOptions options, Action<byte[]?> callback)
    {
        if (options.HasFlag(VLWebImageOptions.MemoryCache) && memoryCache.GetValueOrDefault(url) is { } known)
        {
            RemoveOldInstanceOperationsFromQueue(objectId);
            callback(known);
        }
        else if (options.HasFlag(VLWebImageOptions.DiskCache) && ImageDataExistsInDisk(url))
        {
            RemoveOldInstanceOperationsFromQueue(objectId);
            if (!loadOperationsQueue.TryGetValue(url, out var operation))
                loadOperationsQueue[url] = operation = new DiskCacheFetchOperation();
            operation.cache[objectId] = StartRoutine(IELoad(url, objectId, options, callback));
        }
        else
            callback(null);
    }

    public void CacheImageDataForURL(string url, byte[] data, VLWebImageOptions options)
    {
        if (options.HasFlag(VLWebImageOptions.MemoryCache))
            StoreImageDataInMemory(url, data);
        if (options.HasFlag(VLWebImageOptions.DiskCache))
            StoreImageDataInDisk(url, data);
    }

    public void GetImageDataFromCacheForURL(string url, Action<byte[]?> callback) =>
        callback(memoryCache.GetValueOrDefault(url) ?? LoadImageDataFromDisk(url));

    public void RemoveImageDataFromCache(string url, VLWebImageOptions options)
    {
        if (options.HasFlag(VLWebImageOptions.MemoryCache))
            RemoveImageDataFromMemory(url);
        if (options.HasFlag(VLWebImageOptions.DiskCache))
            RemoveImageDataFromDisk(url);
    }

    /// <summary>Cancels whatever the component is waiting for.</summary>
    public void RemoveOldInstanceOperationsFromQueue(int objectId) => RemoveWaiting(waiting => waiting.Key == objectId);

    public void RemoveOldInstanceOperationsFromQueue(Routine routine) => RemoveWaiting(waiting => waiting.Value == routine);

    /// <summary>Keeps the naming scheme of earlier versions: a new one would lose every cached file.</summary>
    public static string FilenameForURL(string url)
    {
        var (dot, slash) = (url.LastIndexOf('.'), url.LastIndexOf('/'));
        var extension = dot > slash && dot < url.Length - 1 ? url[dot..] : ".img";
        return Md5(url) + Suffix().Match(extension).Value;
    }

    /// <summary>Deletes files that nobody has viewed for a long time, then the oldest ones while the folder is too large.</summary>
    public void DeleteOldFilesOnDisk()
    {
        if (maxCacheAge <= 0 && maxCacheSize <= 0)
            return;
        Try(() =>
        {
            var files = Directory.GetFiles(cacheDirectoryPath).Select(file => new FileInfo(file)).ToArray();
            var expiry = Time.UtcNow.UtcDateTime.AddDays(-maxCacheAge);
            foreach (var file in files.Where(file => IsOld(file, expiry)))
                File.Delete(file.FullName);
            var left = files.Where(file => !IsOld(file, expiry)).OrderBy(file => file.LastWriteTimeUtc).ToArray();
            var total = left.Sum(file => file.Length);
            if (maxCacheSize <= 0 || total <= maxCacheSize)
                return;
            foreach (var file in left.TakeWhile(_ => total >= maxCacheSize / 2))
            {
                total -= file.Length;
                File.Delete(file.FullName);
            }
        });
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        cacheDirectoryPath = Folders.Writable("VLWebImage");
        Try(() => Directory.CreateDirectory(cacheDirectoryPath));
    }

    protected override void OnStarted() => DeleteOldFilesOnDisk();
    protected override void OnEnabled() => App.LowMemory += OnLowMemory;
    protected override void OnDisabled() => App.LowMemory -= OnLowMemory;

    private bool IsOld(FileInfo file, DateTime expiry) => maxCacheAge > 0 && file.LastAccessTimeUtc < expiry;

    private void OnLowMemory()
    {
        VLDebug.LogWarning("Low Memory Warning!");
        ClearMemoryCache();
    }

    private IEnumerator IELoad(string url, int objectId, VLWebImageOptions options, Action<byte[]?> callback)
    {
        var data = LoadImageDataFromDisk(url);
        if (data != null && options.HasFlag(VLWebImageOptions.MemoryCache))
            StoreImageDataInMemory(url, data);
        yield return null;
        if (loadOperationsQueue.GetValueOrDefault(url) is { } operation && operation.cache.Remove(objectId) && operation.cache.Count == 0)
            loadOperationsQueue.Remove(url);
        callback(data);
    }

    private void RemoveWaiting(Func<KeyValuePair<int, Routine>, bool> isMeant)
    {
        foreach (var (url, operation) in loadOperationsQueue.ToArray())
        {
            foreach (var (id, routine) in operation.cache.Where(isMeant).ToArray())
            {
                operation.cache.Remove(id);
                routine.Stop();
            }
            if (operation.cache.Count == 0)
                loadOperationsQueue.Remove(url);
        }
    }

    /// <summary>Drops the oldest entries when there is no room left.</summary>
    private void StoreImageDataInMemory(string url, byte[] data)
    {
        if (data.Length < PictureFile.LeastBytes)
            return;
        RemoveImageDataFromMemory(url);
        memoryCache[url] = data;
        for (_memoryUsed += data.Length; _memoryUsed > MostMemory;)
            RemoveImageDataFromMemory(memoryCache.GetAt(0).Key);
    }

    private void RemoveImageDataFromMemory(string url)
    {
        if (memoryCache.Remove(url, out var data))
            _memoryUsed -= data.Length;
    }

    private void ClearMemoryCache()
    {
        memoryCache.Clear();
        _memoryUsed = 0;
    }

    private string PathForURL(string url) => PathForFilename(FilenameForURL(url));
    private string PathForFilename(string name) => Path.Combine(cacheDirectoryPath, name);
    private bool ImageDataExistsInDisk(string url) => File.Exists(PathForURL(url));

    /// <summary>Deletes files that are not valid pictures, for example after a crash: they would stay blank forever.</summary>
    private byte[]? LoadImageDataFromDisk(string url) => Try(() =>
    {
        var path = PathForURL(url);
        if (!File.Exists(path))
            return null;
        var data = File.ReadAllBytes(path);
        if (!PictureFile.CanBeShown(data))
        {
            File.Delete(path);
            return null;
        }
        // Many file systems do not record reads by themselves.
        File.SetLastAccessTimeUtc(path, Time.UtcNow.UtcDateTime);
        return data;
    });

    private void StoreImageDataInDisk(string url, byte[] data) => Try(() =>
    {
        var path = PathForURL(url);
        File.WriteAllBytes(path + ".new", data);
        File.Move(path + ".new", path, true);
    });

    private void RemoveImageDataFromDisk(string url) => Try(() => File.Delete(PathForURL(url)));

    private static string Md5(string text) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(text)));

    private static void Try(Action work) => Try(() =>
    {
        work();
        return null;
    });

    /// <summary>The cache only saves time: failures are logged and otherwise ignored.</summary>
    private static byte[]? Try(Func<byte[]?> work)
    {
        try
        {
            return work();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            VLDebug.LogWarning(e.Message);
            return null;
        }
    }

    [GeneratedRegex(@"\.\w+")]
    private static partial Regex Suffix();
}
