using System.Text.Encodings.Web;
using System.Text.Json;

namespace Vellaro.Server.Hall;

/// What clients read: any letter as it is.
internal static class Json
{
    private static readonly JsonSerializerOptions Options = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public static string Write(object? value) => JsonSerializer.Serialize(value, Options);
}
