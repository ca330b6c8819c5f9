using System.Collections;
using System.Reflection;
using System.Text.Json;

namespace Vellaro.Tools;

/// <summary>Reading a record type for the first time is slow, because its reader is built then. So each type that the program reads
/// is read once beforehand, alongside the game, and each type that it may send to the hall is written once.</summary>
[HiddenFromScripts]
internal static class JsonSamples
{
    public static void Prepare()
    {
        foreach (var call in Preparation.GenericCalls(typeof(Json).Assembly).Where(call => call.DeclaringType == typeof(Json) || call.DeclaringType == typeof(HttpService)))
            if (call.GetGenericArguments() is [{ ContainsGenericParameters: false } record] && IsRecord(record))
                Read(record);
        foreach (var body in typeof(HttpService).GetMethods().SelectMany(method => method.GetParameters()).Select(parameter => parameter.ParameterType).Distinct())
            if (body.IsClass && IsRecord(body))
                Json.Write(Activator.CreateInstance(body));
    }

    private static void Read(Type record)
    {
        try
        {
            Json.Read(Of(record, []), record);
        }
        catch (Exception e) when (e is JsonException or NotSupportedException)
        {
            Log.Warning($"There is no sample of {record}: {e.Message}");
        }
    }

    /// <summary>JSON with something in every field. A type nested in itself becomes null. Properties that do more than keep their
    /// value are left out, as setting them could change something outside the record.</summary>
    private static string Of(Type type, Type[] within)
    {
        if (type == typeof(string))
            return "\"\"";
        if (type == typeof(bool))
            return "false";
        if (type.IsPrimitive || type.IsEnum || type == typeof(decimal))
            return "0";
        if (type.IsAssignableTo(typeof(IList)) && (type.GetElementType() ?? type.GenericTypeArguments.FirstOrDefault()) is { } item)
            return $"[{Of(item, within)}]";
        if (!IsRecord(type) || within.Contains(type))
            return "null";
        var parts = type.GetFields(BindingFlags.Instance | BindingFlags.Public).Select(field => (field.Name, Type: field.FieldType))
            .Concat(type.GetProperties().Where(OnlyKeeps).Select(property => (property.Name, Type: property.PropertyType)));
        return $"{{{string.Join(',', parts.Select(part => $"\"{part.Name}\":{Of(part.Type, [.. within, type])}"))}}}";
    }

    private static bool OnlyKeeps(PropertyInfo property) => property.DeclaringType is { } type
        && (type.IsInterface || type.GetField($"<{property.Name}>k__BackingField", BindingFlags.Instance | BindingFlags.NonPublic) != null);

    private static bool IsRecord(Type type) => type.Assembly == typeof(JsonSamples).Assembly && (Json.CanMake(type) || type.GetConstructor([]) != null);
}
