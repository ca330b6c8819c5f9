namespace Orrin.Lua;

/// <summary>Converts values of one native type to and from Lua.</summary>
internal abstract class Converter
{
    /// <summary>How well the Lua value matches the type: 0 for not at all, higher is better. Used to choose among overloads.</summary>
    public abstract int Fits(nint l, int i);

    public abstract object? ReadAny(nint l, int i);
    public abstract void PushAny(nint l, object? value);
}

internal abstract class Converter<T> : Converter
{
    public abstract T? Read(nint l, int i);
    public abstract void Push(nint l, T? value);

    /// <summary>If a function returns nothing, the result is the type's default.</summary>
    public virtual T? ReadResult(nint l, int i) => Api.IsNone(l, i) ? default : Read(l, i);

    /// <summary>Reads a value from a table: texts, objects and lists are null if the table holds something else.</summary>
    public virtual T? ReadKey(nint l, int i) => Read(l, i);

    public sealed override object? ReadAny(nint l, int i) => Read(l, i);
    public sealed override void PushAny(nint l, object? value) => Push(l, (T?)value);

    /// <summary>For a missing key or argument: an error for types that cannot be null.</summary>
    protected static InvalidCastException NoNil() => new("can not assign nil to " + typeof(T).Name);

    protected static InvalidCastException Wrong(nint l, int i) =>
        new($"expected {Converters.NameOf(typeof(T))}, got {ObjectTranslator.Describe(l, i)}");
}

/// <summary>The converter for a type known at compile time, without a lookup.</summary>
internal static class Conv<T>
{
    private static readonly Converter<T> It = (Converter<T>)Converters.Of(typeof(T));

    public static T Read(nint l, int i) => It.Read(l, i)!;
    public static T ReadKey(nint l, int i) => It.ReadKey(l, i)!;
    public static void Push(nint l, T? value) => It.Push(l, value);
    public static int Fits(nint l, int i) => It.Fits(l, i);

    public static T ReadResult(nint l, int i) => It.ReadResult(l, i)!;
}
