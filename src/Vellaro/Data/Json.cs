using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Vellaro.Tools;

/// <summary>The game's only JSON form: compact, public fields under their own names, enumerations as numbers, nothing
/// left out. Unknown keys are ignored when reading; absent ones keep the field's default.</summary>
public static class Json
{
    private static readonly Dictionary<Type, Func<object>> Implementations = new()
    {
        [typeof(SLocalInitInfoResult)] = () => new LocalInitInfo(),
        [typeof(SPerksItem)] = () => new PerksItem(),
        [typeof(SRoomRule)] = () => new RoomRule(),
    };

    private static readonly JsonSerializerOptions Options = new()
    {
        IncludeFields = true,
        IgnoreReadOnlyProperties = true,
        NumberHandling = JsonNumberHandling.AllowReadingFromString,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { MakeInterfaces } },
    };

    public static string Write(object? value) => JsonSerializer.Serialize(value, value?.GetType() ?? typeof(object), Options);

    /// <summary>Null for an empty text and for "null"; throws a <see cref="JsonException"/> for malformed text.</summary>
    public static T? Read<T>(string? text) => string.IsNullOrEmpty(text) ? default : JsonSerializer.Deserialize<T>(text, Options);

    internal static object? Read(string text, Type type) => JsonSerializer.Deserialize(text, type, Options);

    /// <summary>Whether the type is an interface that the reader has a class for.</summary>
    internal static bool CanMake(Type type) => Implementations.ContainsKey(type);

    private static void MakeInterfaces(JsonTypeInfo info)
    {
        if (Implementations.TryGetValue(info.Type, out var make)) info.CreateObject = make;
    }
}
