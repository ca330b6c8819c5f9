namespace Vellaro.Tools;

public static partial class HttpHelper
{
    internal const string TokenHeader = "Authorization";

    /// <summary>Identifies the player, the program version and the content version.</summary>
    public static void SetHeaders(IHttpUtil? httpUtil, string? token, string version, string resVersion)
    {
        if (httpUtil == null)
        {
            VLDebug.LogError(" HttpService is not Init !");
            return;
        }
        string[] headers =
        [
            TokenHeader, "Bearer " + token, "x-client-os", OperatingSystem.IsIOS() ? "iOS" : "Android",
            "x-client-version", version, "x-client-res-version", resVersion,
        ];
        httpUtil.SetHeaders(headers);
        var shown = headers.Chunk(2).Select(header => Shown(header[0], header[1]));
        VLDebug.Log($"SetHeaders HttpUtil HashCode:{httpUtil.GetHashCode()}\n{string.Join('\n', shown)}");
    }

    public static void SetHeader(IHttpUtil? httpUtil, string name, string value)
    {
        if (httpUtil == null)
            return;
        httpUtil.SetHeaders(name, value);
        VLDebug.Log($"SetHeader HttpUtil HashCode:{httpUtil.GetHashCode()}\n{Shown(name, value)}");
    }

    public static void RemoveHeaders(IHttpUtil? httpUtil, params string[] names) => httpUtil?.RemoveHeaders(names);

    /// <summary>The token is never logged.</summary>
    private static string Shown(string name, string value) => name == TokenHeader ? name : $"{name}:{value}";
}
