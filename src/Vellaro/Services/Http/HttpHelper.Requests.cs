using System.Net;
using System.Net.Sockets;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Vellaro.Tools;

// Shared by all queues.
public static partial class HttpHelper
{
    public const int DefaultErrorCode = -10;
    public const int NoCodeError = -11;
    public const int MaxDisplayDownloadTextLength = 2048;
    private const int LargestPicture = 4096;

    private static SceneObject? _loggedOutTip;

    /// <summary>The number of the last request created.</summary>
    public static long Seq { get; private set; }

    /// <summary>Every request in the process gets its own number.</summary>
    public static long GetSeq() => ++Seq;

    public static string WriteError(int code, string errorMsg, long seq, string url, double duration) =>
        Json.Write(new LuaHttpMsg { code = code, error_msg = errorMsg, seq = seq, url = url, duration = duration });

    public static double GetSecondsTillNow(DateTimeOffset from, int digits) => Math.Round((Time.UtcNow - from).TotalSeconds, digits);

    /// <summary>The device's address on its local network; empty if it has none.</summary>
    public static string GetLocalIPv4()
    {
        try
        {
            return Dns.GetHostAddresses(Dns.GetHostName(), AddressFamily.InterNetwork).FirstOrDefault()?.ToString() ?? "";
        }
        catch (SocketException)
        {
            return "";
        }
    }

    /// <summary>The login token is sent only to the servers that the game is configured with.</summary>
    internal static bool IsOwnServer(string url) => Uri.TryCreate(url, UriKind.Absolute, out var address)
        && new[] { Defines.HttpVal.Uri, Defines.HttpVal.DoorServer, Defines.HttpVal.NotificationUrl, Defines.HttpVal.IMUri }.Any(server =>
            Uri.TryCreate(server, UriKind.Absolute, out var own) && PlaceOf(own) == PlaceOf(address));

    private static (string, int, bool) PlaceOf(Uri address) => (address.IdnHost, address.Port, address.Scheme is "https" or "wss");

    /// <summary>For logs, which leave the device: removes tokens, receipts and passwords.</summary>
    public static string Masked(string text) => Secrets().Replace(text, "$1***");

    internal static Texture? ReadTexture(byte[] body, string url) => Texture.FromFile(body, url, LargestPicture);

    /// <summary>The envelope of a reply, including its headers; null if the body isn't a JSON object.</summary>
    internal static string? WithHeaders(HttpExchange exchange, string headers)
    {
        var text = exchange.Body.Length == 0 ? "{}" : exchange.Text;
        if (exchange.Status > 299)
            return new JsonObject { ["code"] = exchange.Status, ["error_msg"] = text }.ToJsonString();
        try
        {
            if (JsonNode.Parse(text) is not JsonObject data)
                return null;
            data["header"] = headers;
            return new JsonObject { ["code"] = exchange.Status, ["data"] = data.ToJsonString() }.ToJsonString();
        }
        catch (System.Text.Json.JsonException)
        {
            return null;
        }
    }

    /// <summary>The server no longer recognises the player: the game restarts from its login.</summary>
    internal static void LogInAgain()
    {
        if (_loggedOutTip.Alive())
            return;
        _loggedOutTip = TansyTools.Instance.OpenTip("error.kickoff.tittle", "error.account.relogin.doc", "win.btn.yes", () =>
        {
            ConfigStateManager.Instance.TransitionStatusType = TransitionStatusType.ReLogin;
            Assets.LoadSceneAsync("ReloadMainLoading.orrin");
        });
    }

    // Values appear in JSON, in JSON nested as a string, or in an address. Errors name a proxy with its password.
    [GeneratedRegex("""
        ((?:token|deviceId|payload_key|payToken|accessToken|password|payloadJson|skuDetails|dataSignature|receipt|ticket)(?:\\?"\s*:\s*|=))
        (?:\\"(?:[^\\"]|\\\\(?:\\"|.))*\\"|"(?:[^\\"]|\\.)*"|[^\s&",}\\]+)
        |(?<=://)[^\s/@]+(?=@)
        """, RegexOptions.IgnoreCase | RegexOptions.IgnorePatternWhitespace)]
    private static partial Regex Secrets();
}
