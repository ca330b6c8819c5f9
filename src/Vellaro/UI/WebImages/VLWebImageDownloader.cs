namespace Vellaro.Tools.UI.VLWebImage;

public interface IDownloadHandler
{
    void DownloadImageWithURL(string url, int objectId, Component behaviour, Action<float>? progressCallback,
        Action<VLWebImageDownloaderError?, byte[]?>? completionCallback);
    void RemoveOldInstanceOperationsFromQueue(int objectId);
}

/// Where downloads run. Another handler can do them.
public class VLWebImageDownloader : MonoSingleton<VLWebImageDownloader>
{
    public IDownloadHandler? DefaultDownloadHandler = new SDImageOrrinDownloadHandler();

    public void DownloadImageWithURL(string url, int objectId, Action<float>? progressCallback,
        Action<VLWebImageDownloaderError?, byte[]?>? completionCallback) =>
        DefaultDownloadHandler?.DownloadImageWithURL(url, objectId, this, progressCallback, completionCallback);

    public void RemoveOldInstanceOperationsFromQueue(int objectId) => DefaultDownloadHandler?.RemoveOldInstanceOperationsFromQueue(objectId);
}

/// For code on other threads that has to run something on the main one.
public class SDImageMainThread : MonoSingleton<SDImageMainThread>
{
    private readonly List<Action> actionsQueue = [], actionsQueueCopy = [];
    private volatile bool idle = true;

    public void Execute(Action? action)
    {
        if (action == null)
            return;
        lock (actionsQueue)
        {
            actionsQueue.Add(action);
            idle = false;
        }
    }

    protected override void OnUpdate()
    {
        if (idle)
            return;
        actionsQueueCopy.Clear();
        lock (actionsQueue)
        {
            actionsQueueCopy.AddRange(actionsQueue);
            actionsQueue.Clear();
            idle = true;
        }
        foreach (var action in actionsQueueCopy)
            Guard.Run(action);
    }
}
