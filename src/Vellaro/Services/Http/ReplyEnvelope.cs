using System.Text.Json;

namespace Vellaro.Tools;

/// <summary>The format of every reply: `{"code", "data", "error_msg"}`. The data is a string or any other JSON.</summary>
public sealed record ReplyEnvelope(int Code, string Data, string ErrorMsg)
{
    public const int LogInAgain = 401;
    /// <summary>The server is being restarted.</summary>
    public const int ServerIsDown = 503;

    public bool IsSuccess => Code is >= 200 and <= 299;

    /// <exception cref="JsonException">The text isn't a JSON object.</exception>
    public static ReplyEnvelope Read(string text)
    {
        using var json = JsonDocument.Parse(text);
        if (json.RootElement.ValueKind != JsonValueKind.Object)
            throw new JsonException("it is no JSON object");
        var code = json.RootElement.TryGetProperty("code", out var number)
            ? int.TryParse(TextOf(number), out var value) ? value : 0
            : HttpHelper.NoCodeError;
        return new ReplyEnvelope(code, Get("data"), Get("error_msg"));

        string Get(string key) => json.RootElement.TryGetProperty(key, out var value) ? TextOf(value) : "";
    }

    private static string TextOf(JsonElement value) => value.ValueKind == JsonValueKind.String ? value.GetString()! : value.GetRawText();
}
