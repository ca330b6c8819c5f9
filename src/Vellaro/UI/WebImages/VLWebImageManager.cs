namespace Vellaro.Tools.UI.VLWebImage;

/// Brings a picture file from its address: from the cache, or over the network and then into the cache. Whoever asks is known by
/// the id of a component; a new request takes the place of its earlier one.
public class VLWebImageManager : MonoSingleton<VLWebImageManager>
{
    /// Not asked again as long as the program runs.
    private readonly HashSet<string> failedURLs = [];

    /// The answer is an error or the file's bytes, never both or none. It may come before this returns.
    public void LoadImageWithURL(string url, int objectId, VLWebImageOptions options, Action<float>? progressCallback,
        Action<VLWebImageDownloaderError?, byte[]?>? completionCallback)
    {
        if (failedURLs.Contains(url))
        {
            completionCallback?.Invoke(new(VLWebImageDownloaderError.ErrorType.FailedURL), null);
            return;
        }
        // There are no singletons any more while the program ends.
        SDImageCache.Instance.OrNone()?.QueryImageDataFromCacheForURL(url, objectId, options, data =>
        {
            if (data != null)
            {
                VLWebImageDownloader.Instance.OrNone()?.RemoveOldInstanceOperationsFromQueue(objectId);
                completionCallback?.Invoke(null, data);
                return;
            }
            SDImageCache.Instance.OrNone()?.RemoveOldInstanceOperationsFromQueue(objectId);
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
