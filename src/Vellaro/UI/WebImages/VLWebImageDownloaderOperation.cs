using System.Collections;

namespace Vellaro.Tools.UI.VLWebImage;

/// <summary>An address being downloaded, and everyone waiting for it.</summary>
public class VLWebImageDownloaderOperation
{
    public readonly string url;
    public bool running, finished;

    /// <summary>The request in flight.</summary>
    public object? prevRequest;
    public IEnumerator? downloadOperation, downloadProgressTrackingOperation;

    private readonly Dictionary<int, Action<float>?> progressCallbacks = [];
    private readonly Dictionary<int, Action<VLWebImageDownloaderError?, byte[]?>?> completionCallbacks = [];

    /// <summary>`downloadOperation` creates the routine for an address; its second argument receives the request once it is sent.</summary>
    public VLWebImageDownloaderOperation(string url, int id, Func<string, Action<object>, IEnumerator> downloadOperation,
        Action<float>? progressCallback, Action<VLWebImageDownloaderError?, byte[]?>? completionCallback)
    {
        this.url = url;
        this.downloadOperation = downloadOperation(url, request => prevRequest = request);
        AddCallBacks(id, progressCallback, completionCallback);
    }

    public void AddCallBacks(int id, Action<float>? progressCallback, Action<VLWebImageDownloaderError?, byte[]?>? completionCallback) =>
        (progressCallbacks[id], completionCallbacks[id]) = (progressCallback, completionCallback);

    public void RemoveCallbacks(int id)
    {
        progressCallbacks.Remove(id);
        completionCallbacks.Remove(id);
    }

    public void CallProgressCallbacks(float progress)
    {
        foreach (var callback in progressCallbacks.Values.ToArray())
            Guard.Run(callback, progress);
    }

    /// <summary>Callbacks cancelled by an earlier one are skipped. One that fails does not hold up the others.</summary>
    public void CallCompletionCallbacks(VLWebImageDownloaderError? error, byte[]? data)
    {
        foreach (var id in completionCallbacks.Keys.ToArray())
            if (completionCallbacks.GetValueOrDefault(id) is { } callback)
                Guard.Run(() => callback(error, data));
    }

    public bool IsValid() => completionCallbacks.Count > 0;
    public bool IsIdIncluded(int id) => completionCallbacks.ContainsKey(id);

    public void StopPrevRequest()
    {
        switch (prevRequest)
        {
            case HttpExchange exchange:
                exchange.Abort();
                break;
            case IHttpTask { RequestState: not HttpRequestState.Finished } task:
                task.Stop();
                break;
        }
        prevRequest = null;
    }
}
