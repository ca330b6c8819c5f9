namespace Vellaro.Tools.UI.VLWebImage;

public interface IDownloadHandler
{
    void DownloadImageWithURL(string url, int objectId, Component behaviour, Action<float>? progressCallback,
        Action<VLWebImageDownloaderError?, byte[]?>? completionCallback);
    void RemoveOldInstanceOperationsFromQueue(int objectId);
}

/// <summary>Runs the downloads. The handler can be replaced.</summary>
public class VLWebImageDownloader : MonoSingleton<VLWebImageDownloader>
{
    public IDownloadHandler? DefaultDownloadHandler = new SDImageOrrinDownloadHandler();

    public void DownloadImageWithURL(string url, int objectId, Action<float>? progressCallback,
        Action<VLWebImageDownloaderError?, byte[]?>? completionCallback) =>
        DefaultDownloadHandler?.DownloadImageWithURL(url, objectId, this, progressCallback, completionCallback);

    public void RemoveOldInstanceOperationsFromQueue(int objectId) => DefaultDownloadHandler?.RemoveOldInstanceOperationsFromQueue(objectId);
}

/// <summary>Lets code on other threads run something on the main thread.</summary>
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
