using System.Collections;
using System.Net.Http.Headers;
using Vellaro.Extensions;

namespace Vellaro.Tools;

/// <summary>Saves every message of the run to a scrambled file in the background, and packs the files of recent runs for support.
/// Messages come from the console's stream or, when the logger's threshold keeps them off the console, from its hooks.</summary>
public class VLLogSaver : Component
{
    private const string LogFolder = "vllogs";
    private const string WorkFolder = "vllogs_n";
    private const string UploadPath = "/game-log/log/upload";
    private const string UploadUser = "123456789";
    private const int _savingInterval = 1000;
    private const long MaxFileBytes = 100_000_000;
    private const int MaxFiles = 10;

    private static readonly HttpClient Http = new();

    private readonly Lock _writing = new();
    private readonly Lock _receiving = new();
    private List<string> logs = [];
    private CancellationTokenSource? _cancelTokenSource;
    private string _fileName = "";

    /// <summary>When false, messages are dropped instead of written.</summary>
    [Field] public bool enableSave = true;

    /// <summary>Which messages reach the console, applied at the start.</summary>
    [Field] public VLLogLevel LogLevel;

    /// <summary>Scheme, host and port of the log collector: by default a setting of the program, or else the hall's server.</summary>
    [Field] public string Collector = "";

    /// <summary>Shared with the collector, by default a setting of the program. Without a password, archives are not encrypted.</summary>
    [Field] public string ArchivePassword = "";

    private static string Root => Folders.Data;
    private static string HallsServer => Uri.TryCreate(Defines.HttpVal.Uri, UriKind.Absolute, out var hall) ? hall.GetLeftPart(UriPartial.Authority) : "";

    public void RecvLog(object msg) => LogCallback(msg.ToString() ?? "", "", LogKind.Info);
    public void RecvWarning(object msg) => LogCallback(msg.ToString() ?? "", "", LogKind.Warning);
    public void RecvError(object msg) => LogCallback(msg.ToString() ?? "", "", LogKind.Error);

    /// <summary>Called on whichever thread logs, so that an error without a call stack of its own gets the one that led here.</summary>
    public void LogCallback(string condition, string stackTrace, LogKind type)
    {
        if (type == LogKind.Error && stackTrace == "")
            stackTrace = Environment.StackTrace;
        var kind = type == LogKind.Info ? "Log" : type.ToString();
        var entry = $"{Time.UtcNow.ToLocalTime():yyyy-MM-ddTHH:mm:sszzz}\nVL{kind}\n{condition}\n{stackTrace}\n";
        lock (_receiving)
            logs.Add(entry);
    }

    public void StartSavingLog()
    {
        StopSavingLog();
        _cancelTokenSource = new CancellationTokenSource();
        var token = _cancelTokenSource.Token;
        Task.Run(() => KeepSaving(token), token);
    }

    public virtual void StopSavingLog()
    {
        _cancelTokenSource?.Cancel();
        _cancelTokenSource = null;
    }

    /// <summary>Keeps only the newest files, and deletes archives and oversized files.</summary>
    public void CheckLogAndUpload()
    {
        var folder = Path.Combine(Root, LogFolder);
        if (!Directory.Exists(folder))
            return;
        var files = Directory.GetFiles(folder).Select(file => new FileInfo(file)).OrderBy(f => f.Name, StringComparer.Ordinal).ToList();
        var unwanted = files.Where(f => f.Length > MaxFileBytes || f.Name.EndsWith(".zip", StringComparison.Ordinal)).ToList();
        unwanted.AddRange(files.Except(unwanted).SkipLast(MaxFiles).ToArray());
        foreach (var file in unwanted)
            Guard.Run(() => File.Delete(file.FullName));
    }

    /// <summary>The archive's path; null when there is nothing to pack or packing failed.</summary>
    public string? CompressLogs()
    {
        var (from, work, archive) = (Path.Combine(Root, LogFolder), Path.Combine(Root, WorkFolder), Path.Combine(Root, WorkFolder + ".zip"));
        Save();
        if (!Directory.Exists(from))
            return null;
        try
        {
            if (Directory.Exists(work))
                Directory.Delete(work, true);
            Directory.CreateDirectory(work);
            foreach (var file in Directory.GetFiles(from, "*.txt"))
                File.WriteAllText(Path.Combine(work, Path.GetFileName(file)), VLDataSaver.DecodeFile(ReadShared(file)));
            return ZipWrapper.Zip([work], archive, Or(ArchivePassword, VLBuildSettings.Text("log_password"))) ? archive : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error("压缩log文件Error:" + e);
            return null;
        }
        finally
        {
            if (Directory.Exists(work))
                Directory.Delete(work, true);
        }
    }

    /// <summary>Sends one archive, which is deleted once the collector has it.</summary>
    public IEnumerator IEUploadFile(string filePath, byte[] bytes)
    {
        if (!Uri.TryCreate(Or(Collector, Or(VLBuildSettings.Text("log_collector"), HallsServer)) + UploadPath, UriKind.Absolute, out var address))
        {
            VLDebug.LogWarning("No log collector is set");
            yield break;
        }
        using var request = new HttpRequestMessage(HttpMethod.Post, address)
        {
            Content = new MultipartFormDataContent
            {
                { new StringContent(UploadUser), "uid" },
                { new ByteArrayContent(bytes) { Headers = { ContentType = new MediaTypeHeaderValue("application/zip") } }, "file", Path.GetFileName(filePath) },
            },
        };
        request.Headers.ExpectContinue = true;
        var sending = Http.SendAsync(request);
        yield return Wait.Until(() => sending.IsCompleted);
        using var answer = sending.IsCompletedSuccessfully ? sending.Result : null;
        if (answer is not { IsSuccessStatusCode: true })
        {
            VLDebug.LogWarning(answer?.ReasonPhrase ?? sending.Exception?.InnerException?.Message ?? "The upload was broken off");
            yield break;
        }
        VLDebug.Log("Updoad Success:" + filePath);
        DeleteLogFile(filePath);
    }

    /// <summary>Also deletes the file that the archive was made from.</summary>
    public void DeleteLogFile(string filePath)
    {
        File.Delete(Folders.Writable(filePath));
        File.Delete(Folders.Writable(filePath.Replace("_bak", "").Replace(".zip", "")));
    }

    protected override void OnCreated()
    {
        VLDebug.Init(LogLevel);
        (VLDebug.OnLog, VLDebug.OnWarning, VLDebug.OnError) = (RecvLog, RecvWarning, RecvError);
        Object.KeepAcrossScenes();
        _fileName = $"Log_{Time.UtcNow.LocalDateTime:yyyy-MM-dd_HH-mm-ss}";
        App.LowMemory += TellLowMemory;
        App.Quitting += Save;
        Log.Received += LogCallback;
        VLDataSaver.Init(Root);
        CheckLogAndUpload();
        StartSavingLog();
    }

    protected override void OnDestroyed()
    {
        App.LowMemory -= TellLowMemory;
        App.Quitting -= Save;
        Log.Received -= LogCallback;
        if (VLDebug.OnLog == RecvLog)
            (VLDebug.OnLog, VLDebug.OnWarning, VLDebug.OnError) = (null, null, null);
        StopSavingLog();
        Save();
    }

    private static string Or(string text, string otherwise) => text == "" ? otherwise : text;
    private static void TellLowMemory() => Log.Warning("lowMemory");

    private async Task KeepSaving(CancellationToken token)
    {
        while (!token.IsCancellationRequested)
        {
            Save();
            await Task.Delay(TimeSpan.FromMilliseconds(_savingInterval), Time.Provider, token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        }
    }

    /// <summary>Threads that log never wait for the disk: they fill the next list in the meantime.</summary>
    private void Save()
    {
        lock (_writing)
        {
            List<string> batch;
            lock (_receiving)
                (batch, logs) = (logs, []);
            if (batch.Count > 0 && enableSave)
                VLDataSaver.saveLogData(batch, _fileName);
        }
    }

    /// <summary>The current file may still be growing.</summary>
    private static byte[] ReadShared(string path)
    {
        using var file = File.Open(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        var bytes = new byte[file.Length];
        file.ReadExactly(bytes);
        return bytes;
    }
}
