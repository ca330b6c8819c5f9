using System.Globalization;
using System.Numerics;
using System.Reflection;

namespace Orrin;

/// <summary>Reads attribute texts as values of a field's type: numbers, words, enumerations, "1 0.5" as a vector, "#ff8800" as a
/// colour.</summary>
internal static class Values
{
    private static readonly Dictionary<Type, MethodInfo?> Parsers = [];

    public static float[]? Numbers(string text)
    {
        var parts = text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[parts.Length];
        for (var i = 0; i < parts.Length; i++)
            if (!float.TryParse(parts[i], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i]))
                return null;
        return numbers;
    }

    public static Vector4 Vector(float[] n) => new(At(n, 0), At(n, 1), At(n, 2), At(n, 3));

    /// <summary>Throws if the text is not a valid value of the type.</summary>
    public static object Read(Type type, string text)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string))
            return text.Replace("\\n", "\n");
        if (type.IsEnum)
            return Enum.Parse(type, text.Replace(' ', ','), true);
        if (type == typeof(bool))
            return text is "1" or "true" || (text is "0" or "false" ? false : throw Wrong(type, text));
        if (type == typeof(char))
            return text.Length == 1 ? text[0] : throw Wrong(type, text);
        if (type.IsPrimitive)
            return Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
        if (type == typeof(Vector2))
            return Several(type, text, 1, 2) is var n ? new Vector2(n[0], n.Length > 1 ? n[1] : n[0]) : default;
        if (type == typeof(Vector3))
            return Several(type, text, 2, 3) is var n ? new Vector3(n[0], n[1], At(n, 2)) : default;
        if (type == typeof(Vector4))
            return Vector(Several(type, text, 4, 4));
        if (type == typeof(RectF))
            return Several(type, text, 4, 4) is var n ? new RectF(n[0], n[1], n[2], n[3]) : default;
        if (type == typeof(Borders))
            return Several(type, text, 1, 4) switch
            {
                [var all] => new Borders(all, all, all, all),
                var n => new Borders(n[0], n[1], At(n, 2), At(n, 3)),
            };
        if (ParserOf(type) is { } parser)
            try
            {
                return parser.Invoke(null, [text])!;
            }
            catch (TargetInvocationException e) when (e.InnerException != null)
            {
                throw e.InnerException;
            }
        throw new FormatException($"a {type.Name} cannot be written as an attribute");
    }

    /// <summary>Whether `Read` knows the type.</summary>
    public static bool IsPlain(Type type)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        return type == typeof(string) || type.IsPrimitive || type.IsEnum || type == typeof(Vector2) || type == typeof(Vector3)
            || type == typeof(Vector4) || type == typeof(RectF) || type == typeof(Borders) || ParserOf(type) != null;
    }

    /// <summary>Types with their own `static T Parse(string)` are supported too.</summary>
    private static MethodInfo? ParserOf(Type type)
    {
        if (!Parsers.TryGetValue(type, out var parser))
            Parsers[type] = parser = type.GetMethod("Parse", BindingFlags.Public | BindingFlags.Static, [typeof(string)]) is { } found
                && found.ReturnType == type ? found : null;
        return parser;
    }

    private static float[] Several(Type type, string text, int min, int max) =>
        Numbers(text) is { } n && n.Length >= min && n.Length <= max ? n : throw Wrong(type, text);

    private static float At(float[] n, int i) => i < n.Length ? n[i] : 0f;

    private static FormatException Wrong(Type type, string text) => new($"'{text}' is no {type.Name}");
}
