using System.Text.Json;

namespace Vellaro.Tools;

/// <summary>The queue of requests. Single ones go out one after the other: the first holds up the rest until it has a result, however
/// often it must be sent. The button that caused a request stays busy until the answer has been handled.</summary>
public abstract class BaseHttpUtil : IHttpUtil
{
    private readonly Dictionary<long, IHttpTask> _httpTaskDict = [];
    private readonly Dictionary<long, CSHttpCallback> _httpCallbackDict = [];
    private readonly Dictionary<long, Button> _askers = [];
    private readonly List<IHttpTask> _httpTasks = [];
    private bool _isStop;

    /// <summary>Headers added to every request when it is sent.</summary>
    public Dictionary<string, string> HeaderDict { get; } = [];

    protected BaseHttpUtil() => VLDebug.Log($"HttpUtil HashCode:{GetHashCode()}");

    // One for each kind of result; null if the queue doesn't support that kind.
    protected abstract IHttpTask? RequestTask(HttpOrder order, HttpFinish<string> onFinish);
    protected abstract IHttpTask? RequestTask(HttpOrder order, HttpFinish<Texture> onFinish);
    protected abstract IHttpTask? RequestTask(HttpOrder order, HttpFinish<byte[]> onFinish);

    public virtual void SetHeaders(params string[] kvs)
    {
        if (kvs.Length % 2 != 0)
        {
            VLDebug.LogError("SetHeaders Error! headerString count is not multiple of 2");
            return;
        }
        foreach (var pair in kvs.Chunk(2))
            SetHeader(pair[0], pair[1]);
    }

    public void SetHeader(string name, string value) => HeaderDict[name] = value;

    public virtual void RemoveHeaders(params string[]? keys)
    {
        foreach (var key in keys ?? [])
            HeaderDict.Remove(key);
    }

    public virtual IHttpTask? RequestText(string url, string rawContent, string? displayJson, Action<string>? onSuccess,
        Action<int, string>? onFailure, HttpMethods method, HttpRetryType retryType) =>
        Ask(url, rawContent, method, retryType, HttpResultType.Json, new() { OnSuccess1 = onSuccess, OnFailure = onFailure });

    public virtual IHttpTask? Post(string url, string rawContent, string? displayJson, Action<string>? onSuccess,
        Action<int, string>? onFailure, HttpRetryType retryType) =>
        RequestText(url, rawContent, displayJson, onSuccess, onFailure, HttpMethods.POST, retryType);

    public virtual IHttpTask? GetTexture(string url, string rawContent, Action<Texture, string>? onSuccess, Action<int, string>? onFailure,
        HttpRetryType retryType) =>
        Ask(url, rawContent, HttpMethods.GET, retryType, HttpResultType.Texture, new() { OnSuccess2 = onSuccess, OnFailure = onFailure });

    public virtual IHttpTask? DownText(string url, Action<string>? onSuccess, Action<int, string>? onFailure, HttpRetryType retryType) =>
        Ask(url, "", HttpMethods.GET, retryType, HttpResultType.Text, new() { OnSuccess1 = onSuccess, OnFailure = onFailure });

    public virtual IHttpTask? DownBytes(string url, Action<byte[]>? onSuccess, Action<int, string>? onFailure, HttpRetryType retryType) =>
        Ask(url, "", HttpMethods.GET, retryType, HttpResultType.Bytes, new() { OnSuccess3 = onSuccess, OnFailure = onFailure });

    public virtual void Destroy() => StopAll();

    /// <summary>Its callbacks are never called.</summary>
    public void StopHttpTask(long seq)
    {
        VLDebug.Log($"Stop Http By CS, httpSeq:{seq}");
        if (!_httpTaskDict.TryGetValue(seq, out var task))
            return;
        task.Abort();
        task.Stop();
        RemoveHttpTask(task);
        CheckAndExecute();
    }

    /// <summary>Resends the request that is waiting for its answer, at once. False if there is none.</summary>
    public bool SendAgain()
    {
        if (_httpTasks is not [{ RequestState: HttpRequestState.Proccessing } first, ..])
            return false;
        first.Execute();
        return true;
    }

    public void StopAll()
    {
        _isStop = true;
        foreach (var task in _httpTaskDict.Values.ToArray())
            task.Stop();
        foreach (var asker in _askers.Values)
            asker.EndErrand();
        _askers.Clear();
        _httpTaskDict.Clear();
        _httpCallbackDict.Clear();
        _httpTasks.Clear();
        _isStop = false;
    }

    /// <summary>Sends the request or queues it.</summary>
    protected IHttpTask ProccessTask(IHttpTask task)
    {
        _httpTaskDict[task.Seq] = task;
        if (task.RequestType == HttpRequestType.Multiple)
        {
            task.Execute();
            return task;
        }
        _httpTasks.Add(task);
        CheckAndExecute();
        return task;
    }

    protected void OnHttpFinish(long seq)
    {
        if (!_httpTaskDict.TryGetValue(seq, out var task))
            return;
        task.Finish();
        RemoveHttpTask(task);
        if (task.RequestType == HttpRequestType.Single)
            CheckAndExecute();
    }

    /// <summary>Parses the servers' envelope.</summary>
    private void OnRequestFinish1(string command, string callbackScript, string? result, long seq)
    {
        if (!_httpCallbackDict.TryGetValue(seq, out var callback))
        {
            VLDebug.LogWarning($"[cshttp] seq:{seq} callback == null");
            return;
        }
        if (string.IsNullOrEmpty(result))
        {
            VLDebug.LogError($"CS[{command}] -> The server response data is empty");
            callback.OnFailure?.Invoke(HttpHelper.DefaultErrorCode, "The server response data is empty");
            return;
        }
        ReplyEnvelope reply;
        try
        {
            reply = ReplyEnvelope.Read(result);
        }
        catch (JsonException e)
        {
            var message = $"[cshttp] Json Parse Failed error:{e.Message}";
            VLDebug.LogWarning(message);
            callback.OnFailure?.Invoke(HttpHelper.DefaultErrorCode, message);
            return;
        }
        if (reply.IsSuccess)
            callback.OnSuccess1?.Invoke(reply.Data);
        else if (reply.Code == ReplyEnvelope.LogInAgain)
            HttpHelper.LogInAgain();
        else
        {
            callback.OnFailure?.Invoke(reply.Code, reply.ErrorMsg);
            if (reply.Code == ReplyEnvelope.ServerIsDown)
                SignalBus.OnServerDown?.Invoke();
        }
    }

    private void OnRequestFinish2(string command, string callbackScript, Texture? result, long seq) =>
        Deliver("Texture", command, result, seq, (callback, texture) => callback.OnSuccess2?.Invoke(texture, callbackScript));

    private void OnRequestFinish3(string command, string callbackScript, byte[]? result, long seq) =>
        Deliver("Bytes", command, result is { Length: > 0 } ? result : null, seq, (callback, bytes) => callback.OnSuccess3?.Invoke(bytes));

    private void OnRequestFinish4(string command, string callbackScript, string? result, long seq) =>
        Deliver("Text", command, result is { Length: > 0 } ? result : null, seq, (callback, text) => callback.OnSuccess1?.Invoke(text));

    private void Deliver<T>(string kind, string command, T? result, long seq, Action<CSHttpCallback, T> succeed) where T : class
    {
        if (!_httpCallbackDict.TryGetValue(seq, out var callback))
        {
            VLDebug.LogWarning($"[cshttp] seq:{command} {kind} callback == null");
            return;
        }
        if (result != null)
        {
            succeed(callback, result);
            return;
        }
        var message = $"[cshttp] {kind} failed";
        VLDebug.LogWarning(message);
        callback.OnFailure?.Invoke(HttpHelper.DefaultErrorCode, message);
    }

    private IHttpTask? Ask(string url, string paramJson, HttpMethods method, HttpRetryType retryType, HttpResultType resultType,
        CSHttpCallback callback)
    {
        var line = resultType == HttpResultType.Json ? HttpRequestType.Single : HttpRequestType.Multiple;
        var order = new HttpOrder(url, paramJson, HttpHelper.GetSeq(), method, retryType, line, resultType, "cshttp");
        _httpCallbackDict[order.Seq] = callback;
        if (line == HttpRequestType.Single && Button.Acting is { } asker)
        {
            asker.BeginErrand();
            _askers[order.Seq] = asker;
        }
        return resultType switch
        {
            HttpResultType.Texture => RequestTask(order, OnRequestFinish2),
            HttpResultType.Bytes => RequestTask(order, OnRequestFinish3),
            HttpResultType.Text => RequestTask(order, OnRequestFinish4),
            // Requests caused by the answer belong to the same press.
            _ => RequestTask(order, (command, callbackScript, result, seq) =>
                Button.Act(_askers.GetValueOrDefault(seq), () => OnRequestFinish1(command, callbackScript, result, seq))),
        };
    }

    private void CheckAndExecute()
    {
        if (_isStop)
            return;
        _httpTasks.RemoveAll(task => task.RequestState == HttpRequestState.Finished);
        if (_httpTasks is [{ RequestState: HttpRequestState.Start } first, ..])
            first.Execute();
    }

    private void RemoveHttpTask(IHttpTask task)
    {
        _httpTasks.Remove(task);
        _httpTaskDict.Remove(task.Seq);
        _httpCallbackDict.Remove(task.Seq);
        if (_askers.Remove(task.Seq, out var asker))
            asker.EndErrand();
    }
}

/// <summary>The game's own queue.</summary>
public class BestHttpUtil : BaseHttpUtil
{
    protected override IHttpTask? RequestTask(HttpOrder order, HttpFinish<string> onFinish) => Start(order, task => task.OnFinish1 = onFinish);
    protected override IHttpTask? RequestTask(HttpOrder order, HttpFinish<Texture> onFinish) => Start(order, task => task.OnFinish2 = onFinish);
    protected override IHttpTask? RequestTask(HttpOrder order, HttpFinish<byte[]> onFinish) => Start(order, task => task.OnFinish3 = onFinish);

    protected virtual BaseHttpTask NewTask(HttpOrder order) => new BestHttpTask(order, HeaderDict, OnHttpFinish);

    private IHttpTask Start(HttpOrder order, Action<BaseHttpTask> setFinish)
    {
        var task = NewTask(order);
        setFinish(task);
        return ProccessTask(task);
    }
}

/// <summary>For scripts that want the more patient `OrrinHttpTask`.</summary>
public class OrrinHttpUtil : BestHttpUtil
{
    protected override BaseHttpTask NewTask(HttpOrder order) => new OrrinHttpTask(order, HeaderDict, OnHttpFinish);
}
