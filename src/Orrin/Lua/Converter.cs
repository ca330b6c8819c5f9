namespace Orrin.Lua;

/// Converts values of one native type to and from Lua.
internal abstract class Converter
{
    /// How well the Lua value matches the type: 0 for not at all, higher is better. Used to choose among overloads.
    public abstract int Fits(nint l, int i);

    public abstract object? ReadAny(nint l, int i);
    public abstract void PushAny(nint l, object? value);
}

internal abstract class Converter<T> : Converter
{
    public abstract T? Read(nint l, int i);
    public abstract void Push(nint l, T? value);

    /// If a function returns nothing, the result is the type's default.
    public virtual T? ReadResult(nint l, int i) => Api.IsNone(l, i) ? default : Read(l, i);

    /// Reads a value from a table: texts, objects and lists are null if the table holds something else.
    public virtual T? ReadKey(nint l, int i) => Read(l, i);

    public sealed override object? ReadAny(nint l, int i) => Read(l, i);
    public sealed override void PushAny(nint l, object? value) => Push(l, (T?)value);

    /// For a missing key or argument: an error for types that cannot be null.
    protected static InvalidCastException NoNil() => new("can not assign nil to " + typeof(T).Name);

    protected static InvalidCastException Wrong(nint l, int i) =>
        new($"expected {Converters.NameOf(typeof(T))}, got {ObjectTranslator.Describe(l, i)}");
}

/// The converter for a type known at compile time, without a lookup.
internal static class Conv<T>
{
    private static readonly Converter<T> It = (Converter<T>)Converters.Of(typeof(T));

    public static T Read(nint l, int i) => It.Read(l, i)!;
    public static T ReadKey(nint l, int i) => It.ReadKey(l, i)!;
    public static void Push(nint l, T? value) => It.Push(l, value);
    public static int Fits(nint l, int i) => It.Fits(l, i);

    public static T ReadResult(nint l, int i) => It.ReadResult(l, i)!;
}
