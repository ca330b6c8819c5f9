using System.Text.Encodings.Web;
using System.Text.Json;

namespace Vellaro.Server.Hall;

/// <summary>Writes JSON for clients, without escaping any letters.</summary>
internal static class Json
{
    private static readonly JsonSerializerOptions Options = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public static string Write(object? value) => JsonSerializer.Serialize(value, Options);
}
