using System.Collections;

namespace Vellaro.Tools.UI.VLWebImage;

/// <summary>A download queue: one download per address, however many requests wait for it, a few at a time, oldest request first.</summary>
public class SDImageBaseDownloadHandler : IDownloadHandler
{
    public int maxConcurrentDownloads = 6;

    protected readonly OrderedDictionary<string, VLWebImageDownloaderOperation> operationsQueue = [];

    /// <summary>The component that runs the routines.</summary>
    protected Component? mainMonoBehaviour;

    public virtual void DownloadImageWithURL(string url, int objectId, Component behaviour, Action<float>? progressCallback,
        Action<VLWebImageDownloaderError?, byte[]?>? completionCallback)
    {
        mainMonoBehaviour = behaviour;
        RemoveOldInstanceOperationsFromQueue(objectId);
        if (operationsQueue.GetValueOrDefault(url) is { finished: false } waiting)
            waiting.AddCallBacks(objectId, progressCallback, completionCallback);
        else
            AddOperationToQueue(new(url, objectId, InternalDownloadImageWithURL, progressCallback, completionCallback));
    }

    /// <summary>Cancels downloads that nobody is waiting for any more.</summary>
    public virtual void RemoveOldInstanceOperationsFromQueue(int id)
    {
        foreach (var operation in GetOperationsWithPredicate(o => o.IsIdIncluded(id)))
        {
            operation.RemoveCallbacks(id);
            if (operation.IsValid())
                continue;
            operation.StopPrevRequest();
            RemoveOperationFromQueue(operation.url);
        }
    }

    /// <summary>The download itself; ends by calling `EndOperation`.</summary>
    public virtual IEnumerator InternalDownloadImageWithURL(string url, Action<object>? onRequest)
    {
        yield return null;
    }

    public virtual bool IsURLValid(string url) => url.StartsWith("http", StringComparison.Ordinal)
        && Uri.TryCreate(url, UriKind.Absolute, out var uri) && (uri.Scheme == Uri.UriSchemeHttp || uri.Scheme == Uri.UriSchemeHttps);

    public void AddOperationToQueue(VLWebImageDownloaderOperation operation)
    {
        operationsQueue[operation.url] = operation;
        HandleOperationsQueueUpdate();
    }

    public void RemoveOperationFromQueue(string url)
    {
        if (!operationsQueue.Remove(url, out var operation))
            return;
        var (download, progress) = (operation.downloadOperation, operation.downloadProgressTrackingOperation);
        (operation.downloadOperation, operation.downloadProgressTrackingOperation) = (null, null);
        mainMonoBehaviour.OrNone()?.StopRoutine(download);
        mainMonoBehaviour.OrNone()?.StopRoutine(progress);
        HandleOperationsQueueUpdate();
    }

    /// <summary>Starts as many downloads as allowed. One may finish while it is being started, which calls this again.</summary>
    public void HandleOperationsQueueUpdate()
    {
        while (operationsQueue.Values.Count(o => o is { running: true, finished: false }) < maxConcurrentDownloads
            && operationsQueue.Values.FirstOrDefault(o => !o.running) is { } next)
        {
            next.running = true;
            if (next.downloadOperation is { } download)
                mainMonoBehaviour.OrNone()?.StartRoutine(download);
        }
    }

    public VLWebImageDownloaderOperation[] GetOperationsWithPredicate(Func<VLWebImageDownloaderOperation, bool> predicate) =>
        [.. operationsQueue.Values.Where(predicate)];

    /// <summary>Notifies everyone who is waiting, and makes room for the next download.</summary>
    protected void EndOperation(string url, VLWebImageDownloaderError? error, byte[]? data)
    {
        if (operationsQueue.GetValueOrDefault(url) is not { finished: false } operation)
            return;
        operation.finished = true;
        operation.CallCompletionCallbacks(error, data);
        // The same address may have been requested again in the meantime.
        if (operationsQueue.GetValueOrDefault(url) == operation)
            RemoveOperationFromQueue(url);
        else
            HandleOperationsQueueUpdate();
    }
}
