using System.Collections;
using System.Net;
using System.Net.Http.Headers;
using System.Threading.Channels;

namespace Vellaro.Tools;

/// <summary>Downloads one file and survives interruptions: partial data stays next to the target, and the next attempt, even in a
/// later run, requests only the rest. Reports nothing but success. A file longer than `longest` is refused.</summary>
public class Downloader(string url, string savePath, Action<string>? onCompleted, Action<float, long, long>? onProgress, long longest = long.MaxValue)
{
    private const int BlockSize = 1 << 16;
    private const int MostBlocksWaiting = 64;

    private CancellationTokenSource? _request;
    private DownloadHandler? _downloadHandler;

    /// <summary>False once no more data will arrive, whatever the outcome.</summary>
    public bool IsRunning { get; private set; }

    /// <summary>The timeout covers the whole transfer, in seconds.</summary>
    public void Start(int timeout)
    {
        if (string.IsNullOrEmpty(savePath))
        {
            Log.Error("保存路径是空的");
            return;
        }
        if (File.Exists(Folders.Writable(savePath)))
        {
            onCompleted?.Invoke("");
            return;
        }
        Dispose();
        _request = new CancellationTokenSource(TimeSpan.FromSeconds(timeout), Time.Provider);
        _downloadHandler = new DownloadHandler(Folders.Writable(savePath), onCompleted, onProgress, longest);
        var news = Channel.CreateBounded<Func<bool>>(MostBlocksWaiting);
        _ = Receive(_downloadHandler, news.Writer, _request.Token);
        IsRunning = true;
        Routines.Start(HandOver(news.Reader, _request, _downloadHandler));
    }

    /// <summary>Gives up without notifying anyone.</summary>
    public void Dispose()
    {
        _request?.Cancel();
        _request = null;
        _downloadHandler?.Close();
        _downloadHandler = null;
        IsRunning = false;
    }

    /// <summary>Passes on incoming data as calls to the handler.</summary>
    private async Task Receive(DownloadHandler handler, ChannelWriter<Func<bool>> news, CancellationToken stop)
    {
        var held = handler.CurrLength;
        try
        {
            using var request = new HttpRequestMessage(HttpMethod.Get, url) { Headers = { Range = new RangeHeaderValue(held, null) } };
            using var response = await HttpExchange.Client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, stop).ConfigureAwait(false);
            var range = response.Content.Headers.ContentRange;
            switch (response.StatusCode)
            {
                case HttpStatusCode.PartialContent when range?.From == held:
                    break;
                case HttpStatusCode.RequestedRangeNotSatisfiable when held > 0 && range?.Length == held:
                    await news.WriteAsync(handler.CompleteWhole, stop).ConfigureAwait(false);
                    return;
                // The server doesn't support ranges, or the file has changed since.
                case HttpStatusCode.OK or HttpStatusCode.RequestedRangeNotSatisfiable:
                    await news.WriteAsync(handler.StartAgain, stop).ConfigureAwait(false);
                    break;
                default:
                    return;
            }
            if (!response.IsSuccessStatusCode)
                return;
            var length = (ulong)(response.Content.Headers.ContentLength ?? 0);
            await news.WriteAsync(() => handler.ReceiveContentLength(length), stop).ConfigureAwait(false);
            await using var stream = await response.Content.ReadAsStreamAsync(stop).ConfigureAwait(false);
            while (true)
            {
                var block = new byte[BlockSize];
                var count = await stream.ReadAsync(block, stop).ConfigureAwait(false);
                if (count == 0)
                    return;
                await news.WriteAsync(() => handler.ReceiveData(block, count), stop).ConfigureAwait(false);
            }
        }
        catch (Exception e) when (e is HttpRequestException or IOException or OperationCanceledException or InvalidOperationException)
        {
            // The next attempt resumes from here.
        }
        finally
        {
            news.Complete();
        }
    }

    /// <summary>Runs on the main thread, step by step. The transfer ends if the handler refuses something.</summary>
    private IEnumerator HandOver(ChannelReader<Func<bool>> news, CancellationTokenSource request, DownloadHandler handler)
    {
        try
        {
            while (!news.Completion.IsCompleted && !request.IsCancellationRequested)
            {
                while (!request.IsCancellationRequested && news.TryRead(out var take))
                    if (!take())
                        request.Cancel();
                yield return null;
            }
        }
        finally
        {
            // Also runs when the disk is full.
            request.Cancel();
            handler.Close();
            if (_request == request)
                IsRunning = false;
        }
    }
}

/// <summary>Writes a transfer to the partial file, which becomes the finished one when it is complete.</summary>
public class DownloadHandler
{
    private readonly string _savePath;
    private readonly string _tempPath;
    private readonly Action<string>? _onCompleted;
    private readonly Action<float, long, long>? _onProgress;
    private readonly long _longest;
    private FileStream? _fileStream;
    private long _contentLength;

    public DownloadHandler(string savePath, Action<string>? onCompleted, Action<float, long, long>? onProgress, long longest = long.MaxValue)
    {
        _longest = longest;
        (_savePath, _tempPath, _onCompleted, _onProgress) = (savePath, savePath + ".temp", onCompleted, onProgress);
        Directory.CreateDirectory(Path.GetDirectoryName(savePath)!);
        _fileStream = File.Open(_tempPath, FileMode.OpenOrCreate, FileAccess.ReadWrite);
        CurrLength = _fileStream.Seek(0, SeekOrigin.End);
    }

    /// <summary>Bytes received so far, and the size of the whole file.</summary>
    public long CurrLength { get; private set; }
    public long TotalLength { get; private set; }

    public bool StartAgain()
    {
        _fileStream?.SetLength(0);
        CurrLength = 0;
        return true;
    }

    /// <summary>The length of this transfer: what is still missing. False if the file is too long.</summary>
    public bool ReceiveContentLength(ulong length)
    {
        _contentLength = (long)length;
        TotalLength = _contentLength + CurrLength;
        return TotalLength <= _longest;
    }

    /// <summary>The whole file had already arrived.</summary>
    public bool CompleteWhole()
    {
        TotalLength = CurrLength;
        Complete();
        return true;
    }

    /// <summary>False if the block is refused.</summary>
    public bool ReceiveData(byte[]? data, int length)
    {
        if (data is not { Length: > 0 } || _contentLength < 1 || _fileStream == null)
            return false;
        _fileStream.Write(data, 0, length);
        CurrLength += length;
        _onProgress?.Invoke(CurrLength / (float)TotalLength, CurrLength, TotalLength);
        if (CurrLength >= TotalLength)
            Complete();
        return true;
    }

    public void Complete()
    {
        if (_fileStream == null || CurrLength != TotalLength)
            return;
        _fileStream.Flush();
        Close();
        if (TotalLength < 1)
            Log.Error("下载内容长度为0");
        else if (!File.Exists(_tempPath))
            Log.Error("下载临时缓冲文件丢失");
        else
        {
            File.Move(_tempPath, _savePath, true);
            _onCompleted?.Invoke("下载文件完成");
        }
    }

    /// <summary>Data that no longer fitted on a full disk is requested again by the next transfer.</summary>
    public void Close()
    {
        var file = _fileStream;
        _fileStream = null;
        try
        {
            file?.Dispose();
        }
        catch (IOException e)
        {
            Log.Warning(e.Message);
        }
    }
}
