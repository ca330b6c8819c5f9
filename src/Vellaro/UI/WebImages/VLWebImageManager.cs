namespace Vellaro.Tools.UI.VLWebImage;

/// <summary>Loads a picture file by its address: from the cache, or over the network and then into the cache. Callers are
/// identified by the id of a component; a new request replaces its earlier one.</summary>
public class VLWebImageManager : MonoSingleton<VLWebImageManager>
{
    /// <summary>Not requested again while the program runs.</summary>
    private readonly HashSet<string> failedURLs = [];

    /// <summary>The result is either an error or the file's bytes, never both or neither. It may arrive before this returns.</summary>
    public void LoadImageWithURL(string url, int objectId, VLWebImageOptions options, Action<float>? progressCallback,
        Action<VLWebImageDownloaderError?, byte[]?>? completionCallback)
    {
        RemoveOldInstanceOperationsFromQueue(objectId);
        if (failedURLs.Contains(url))
        {
            completionCallback?.Invoke(new(VLWebImageDownloaderError.ErrorType.FailedURL), null);
            return;
        }
        // The singletons are gone while the program is shutting down.
        SDImageCache.Instance.OrNone()?.QueryImageDataFromCacheForURL(url, objectId, options, data =>
        {
            if (data != null)
                completionCallback?.Invoke(null, data);
            else
                VLWebImageDownloader.Instance.OrNone()?.DownloadImageWithURL(url, objectId, progressCallback, OnDownloaded);
        });

        void OnDownloaded(VLWebImageDownloaderError? error, byte[]? data)
        {
            if (error is { IsFinal: true })
                failedURLs.Add(url);
            completionCallback?.Invoke(error, data);
            if (data != null)
                SDImageCache.Instance.OrNone()?.CacheImageDataForURL(url, data, options);
        }
    }

    public void RemoveOldInstanceOperationsFromQueue(int objectId)
    {
        VLWebImageDownloader.Instance.OrNone()?.RemoveOldInstanceOperationsFromQueue(objectId);
        SDImageCache.Instance.OrNone()?.RemoveOldInstanceOperationsFromQueue(objectId);
    }
}
