using System.Collections;
using System.Collections.Concurrent;

namespace Orrin.Lua;

/// <summary>Chooses the converter for every native type.</summary>
internal static class Converters
{
    private static readonly ConcurrentDictionary<Type, Converter> Known = new();

    public static Converter Of(Type type) => Known.GetOrAdd(type, Make);

    public static string NameOf(Type type)
    {
        if (!type.IsGenericType)
            return type.Name;
        var name = type.Name.Contains('`') ? type.Name[..type.Name.IndexOf('`')] : type.Name;
        return $"{name}<{string.Join(", ", type.GetGenericArguments().Select(NameOf))}>";
    }

    private static Converter Make(Type type)
    {
        if (type == typeof(bool))
            return new BooleanConverter();
        if (type == typeof(string))
            return new TextConverter();
        if (type == typeof(char))
            return new CharConverter();
        if (type == typeof(byte[]))
            return new BytesConverter();
        if (type == typeof(object))
            return new AnyConverter();
        if (type == typeof(Type))
            return new TypeConverter();
        if (type == typeof(LuaFunction))
            return new FunctionConverter();
        if (type == typeof(IEnumerator))
            return new RoutineConverter();
        if (type == typeof(float) || type == typeof(double) || type == typeof(decimal))
            return Create(typeof(FloatConverter<>), type);
        if (type.IsEnum)
            return Create(typeof(EnumConverter<>), type);
        if (type.IsPrimitive && type != typeof(nint) && type != typeof(nuint))
            return Create(typeof(IntegerConverter<>), type);
        if (Nullable.GetUnderlyingType(type) is { } inner)
            return Create(typeof(NullableConverter<>), inner);
        if (typeof(LuaTable).IsAssignableFrom(type))
            return Create(typeof(TableConverter<>), type);
        if (typeof(Delegate).IsAssignableFrom(type) && !type.IsAbstract)
            return Create(typeof(DelegateConverter<>), type);
        if (typeof(System.Text.Json.Nodes.JsonNode).IsAssignableFrom(type))
            return Create(typeof(JsonConverter<>), type);
        if (CollectionConverter.For(type) is { } collection)
            return collection;
        if (type.IsInterface)
            return Create(typeof(InterfaceConverter<>), type);
        return type.IsValueType ? Create(typeof(StructConverter<>), type) : Create(typeof(ObjectConverter<>), type);
    }

    internal static Converter Create(Type generic, params Type[] arguments) =>
        (Converter)Activator.CreateInstance(generic.MakeGenericType(arguments))!;
}
