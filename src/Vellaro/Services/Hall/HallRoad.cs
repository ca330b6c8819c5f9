using System.Runtime.CompilerServices;
using System.Text.Json;

namespace Vellaro.Match3.Services;

/// <summary>How an endpoint differs from the rest.</summary>
public readonly record struct HallOptions()
{
    public HttpRetryType Retry { get; init; } = HttpRetryType.TipRetry;
    /// <summary>The server's address, if it isn't the hall's.</summary>
    public string? Server { get; init; }
    /// <summary>The beginning of a failure's warning, by error code; null for the operation's name.</summary>
    public Func<int, string?>? Title { get; init; }
    /// <summary>Warns before the caller is notified of the failure, not after.</summary>
    public bool WarnFirst { get; init; }
    /// <summary>Writes warnings to the engine's log, whatever the game's log level.</summary>
    public bool EngineLog { get; init; }
}

/// <summary>A failure callback in any of the forms that callers use.</summary>
public readonly struct OnHallFailure(Action<int, string>? call)
{
    public void Invoke(int code, string message) => call?.Invoke(code, message);

    public static implicit operator OnHallFailure(Action<int, string>? call) => new(call);
    public static implicit operator OnHallFailure(Action<string>? call) => new((_, message) => call?.Invoke(message));
    public static implicit operator OnHallFailure(Action? call) => new((_, _) => call?.Invoke());
}

// The path that every hall request takes.
public partial class HttpService
{
    private const int UnreadableReply = -10;

    /// <summary>Operations that the log calls something else. Programs that read it search for these words, misspelt ones
    /// included.</summary>
    private static readonly Dictionary<string, string> LoggedNames = new()
    {
        [nameof(RequestSeasonPassVip)] = "RequesSeasonPassVip",
        [nameof(RequestSeasonPassPrize)] = "RequesSeasonPassPrize",
        [nameof(RequestSeasonPassLevel)] = "RequesSeasonPassLeavel",
        [nameof(RequestGiveHelp)] = "RequestGiveGelp",
        [nameof(RequestSpecialUnlockInfo)] = "获取特殊模式",
        [nameof(RequestSign)] = "RequestSignPrize",
        [nameof(RequestUseSkin)] = "RequestuseSkin",
        [nameof(GetNoticeInfo)] = "M_listNotification",
    };

    /// <summary>The address of a request; service or method may be empty.</summary>
    public string SetParam<T>(ref T param, string uri, string service, string method) =>
        string.Join('/', new[] { uri, service, method }.Where(word => !string.IsNullOrEmpty(word)));

    /// <summary>The body to send, or just the text to show if the body is sent another way.</summary>
    public (string Content, string? Display) SerializeParam<T>(T param, bool skipEncryption) =>
        skipEncryption ? ("", Json.Write(param)) : (Json.Write(param), null);

    /// <summary>Posts the record and passes on the reply, parsed as an R, or the failure. Strings are passed on unparsed.</summary>
    private IHttpTask? Ask<R>(string service, string method, object body, Action<R?>? onSuccess, OnHallFailure onFailure,
        HallOptions? options = null, [CallerMemberName] string name = "") =>
        Post(SetParam(ref body, options?.Server ?? Defines.HttpVal.Uri, service, method), body, onSuccess, onFailure, options, name);

    private IHttpTask? Post<R>(string url, object body, Action<R?>? onSuccess, OnHallFailure onFailure, HallOptions? options = null,
        [CallerMemberName] string name = "")
    {
        var how = options ?? new();
        var (content, display) = SerializeParam(body, false);
        return _httpUtil!.Post(url, content, display, Succeed, Fail, how.Retry);

        void Succeed(string data)
        {
            TellChange();
            R? reply;
            try
            {
                reply = data is R text ? text : Json.Read<R>(data);
            }
            catch (JsonException e)
            {
                VLDebug.LogWarning($"{name} Data:{HttpHelper.Masked(data)}");
                Fail(UnreadableReply, e.Message);
                return;
            }
            Moments.Tell(url[(url.LastIndexOf('/') + 1)..]);
            onSuccess?.Invoke(reply);
        }

        void Fail(int code, string message)
        {
            TellChange();
            var title = how.Title?.Invoke(code) ?? LoggedNames.GetValueOrDefault(name, name) + " Error";
            if (how.WarnFirst)
                Warn(title, code, message, how.EngineLog);
            onFailure.Invoke(code, message);
            if (!how.WarnFirst)
                Warn(title, code, message, how.EngineLog);
        }
    }

    /// <summary>For requests whose reply has no content.</summary>
    private IHttpTask? Ask(string service, string method, object body, Action? onSuccess, OnHallFailure onFailure,
        HallOptions? options = null, [CallerMemberName] string name = "") =>
        Ask<string>(service, method, body, _ => onSuccess?.Invoke(), onFailure, options, name);

    private static void Warn(string title, int code, string message, bool toEngine)
    {
        if (toEngine)
            Log.Warning($"{title}:{code}\n{message}");
        else
            VLDebug.LogWarningFormat("{0}:{1}\n{2}", title, code, message);
    }

    /// <summary>While the scripts keep the bundle received at login, it answers instead of the server.</summary>
    private bool AnsweredAtLogin<R>(Func<LoginSyncDetail, R?> part, Action<R?>? onSuccess)
    {
        if (LuaLoginSyncData?.data is not { } bundle)
            return false;
        onSuccess?.Invoke(part(bundle));
        return true;
    }
}
