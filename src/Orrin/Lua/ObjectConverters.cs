using System.Collections;
using System.Reflection;
using System.Text.Json.Nodes;

namespace Orrin.Lua;

/// <summary>Any value, converted by its run-time type. A whole number becomes an int if it fits.</summary>
internal sealed class AnyConverter : Converter<object>
{
    public override int Fits(nint l, int i) => 1;

    public override object? Read(nint l, int i)
    {
        switch (Api.Kind(l, i))
        {
            case LuaKind.Boolean:
                return Api.ToBoolean(l, i);
            case LuaKind.Number when Api.IsInteger(l, i):
                var n = Api.ToInteger(l, i);
                return n is >= int.MinValue and <= int.MaxValue ? (object)(int)n : n;
            case LuaKind.Number:
                return Api.ToNumber(l, i);
            case LuaKind.String:
                return Api.ToText(l, i);
            case LuaKind.Table:
                return (object?)LuaEnv.Of(l).Translator.TypeAt(l, i) ?? Conv<LuaTable>.Read(l, i);
            case LuaKind.Function:
                return Conv<LuaFunction>.Read(l, i);
            case LuaKind.Userdata:
                return ObjectTranslator.ObjectAt(l, i);
            case LuaKind.Thread:
                return Conv<IEnumerator>.Read(l, i);
            default:
                return null;
        }
    }

    public override void Push(nint l, object? value)
    {
        switch (value)
        {
            case null:
                Api.PushNil(l);
                break;
            case LuaBase handle:
                handle.Push(l);
                break;
            case Delegate { Target: LuaFunction function, HasSingleTarget: true }:
                function.Push(l);
                break;
            case Enum or ValueType when Converters.Of(value.GetType()) is var own:
                own.PushAny(l, value);
                break;
            case JsonNode node:
                LuaEnv.Of(l).Json.Push(l, node);
                break;
            case string text:
                Api.Push(l, text);
                break;
            case byte[] bytes:
                Api.Push(l, bytes.AsSpan());
                break;
            case Type type:
                Conv<Type>.Push(l, type);
                break;
            case LuaProxy proxy:
                proxy.Table.Push(l);
                break;
            default:
                LuaEnv.Of(l).Translator.PushObject(l, value);
                break;
        }
    }
}

/// <summary>Scripts get a handle to the object itself; derived classes define what else is accepted. A destroyed object reads as null
/// or, where any scene object is accepted, as a destroyed one: anything bound to it must not run for ever.</summary>
internal abstract class HandleConverter<T> : Converter<T> where T : class
{
    public sealed override int Fits(nint l, int i) => Api.Kind(l, i) switch
    {
        <= LuaKind.Nil => 1,
        LuaKind.Userdata => ObjectTranslator.ObjectAt(l, i) switch
        {
            T found => found.GetType() == typeof(T) ? 4 : 3,
            null => 1,
            _ => 0,
        },
        _ => FitsOther(l, i),
    };

    public sealed override T? Read(nint l, int i) => Api.Kind(l, i) switch
    {
        <= LuaKind.Nil => null,
        LuaKind.Userdata => ObjectTranslator.ObjectAt(l, i) switch
        {
            T found => found,
            null => ObjectTranslator.GoneObject as T,
            var other => Convert(other) ?? throw Wrong(l, i),
        },
        _ => ReadOther(l, i),
    };

    public sealed override void Push(nint l, T? value) => Conv<object>.Push(l, value!);

    protected abstract int FitsOther(nint l, int i);
    protected abstract T? ReadOther(nint l, int i);
    protected virtual T? Convert(object other) => null;
}

/// <summary>A table becomes a new record, with fields and properties filled from the keys of the same name, unless it has a
/// caster.</summary>
internal sealed class ObjectConverter<T> : HandleConverter<T> where T : class
{
    private static readonly bool CanMake = !typeof(T).IsAbstract && typeof(T).GetConstructor(Type.EmptyTypes) != null;

    protected override int FitsOther(nint l, int i) =>
        LuaEnv.Of(l).Translator.Checker(typeof(T)) is { } check ? check(l, i) ? 2 : 0
        : Api.Kind(l, i) == LuaKind.Table && CanMake ? 1 : 0;

    protected override T? ReadOther(nint l, int i)
    {
        if (LuaEnv.Of(l).Translator.Caster(typeof(T)) is Func<nint, int, T?> cast)
            return cast(l, i);
        if (Api.Kind(l, i) != LuaKind.Table || !CanMake)
            throw Wrong(l, i);
        var record = Activator.CreateInstance<T>();
        Record.Fill(record, l, i);
        return record;
    }
}

internal sealed class StructConverter<T> : Converter<T> where T : struct
{
    public override int Fits(nint l, int i) => Api.Kind(l, i) switch
    {
        LuaKind.Userdata => ObjectTranslator.ObjectAt(l, i) is T ? 4 : 0,
        LuaKind.Table => 1,
        _ => 0,
    };

    public override T Read(nint l, int i)
    {
        switch (Api.Kind(l, i))
        {
            case LuaKind.Userdata when ObjectTranslator.ObjectAt(l, i) is T value:
                return value;
            case LuaKind.Table:
                object record = default(T);
                Record.Fill(record, l, i);
                return (T)record;
            case <= LuaKind.Nil:
                throw NoNil();
            default:
                throw Wrong(l, i);
        }
    }

    public override void Push(nint l, T value) => LuaEnv.Of(l).Translator.PushValue(l, value);
}

/// <summary>Live views of tables: `LuaTable` itself, its lists and every class derived from it.</summary>
internal sealed class TableConverter<T> : Converter<T> where T : LuaTable
{
    private static readonly ConstructorInvoker Make = ConstructorInvoker.Create(
        typeof(T).GetConstructor([typeof(int), typeof(LuaEnv)])
        ?? throw new MissingMethodException($"{typeof(T)} needs a constructor (int reference, LuaEnv env)"));

    public override int Fits(nint l, int i) => Api.Kind(l, i) switch
    {
        <= LuaKind.Nil => 1,
        _ when LuaEnv.Of(l).Translator.Checker(typeof(T)) is { } check => check(l, i) ? 2 : 0,
        LuaKind.Table => 2,
        _ => 0,
    };

    /// <summary>Anything that is not a table reads as null.</summary>
    public override T? Read(nint l, int i)
    {
        if (Api.Kind(l, i) == LuaKind.Userdata)
            return ObjectTranslator.ObjectAt(l, i) as T;
        var env = LuaEnv.Of(l);
        if (env.Translator.Caster(typeof(T)) is Func<nint, int, T?> cast)
            return cast(l, i);
        if (Api.Kind(l, i) != LuaKind.Table)
            return null;
        Api.PushCopy(l, i);
        var reference = Api.Reference(l);
        return typeof(T) == typeof(LuaTable) ? (T)new LuaTable(reference, env) : (T)Make.Invoke(reference, env);
    }

    public override void Push(nint l, T? value)
    {
        if (value == null)
            Api.PushNil(l);
        else
            value.Push(l);
    }
}

internal sealed class FunctionConverter : Converter<LuaFunction>
{
    public override int Fits(nint l, int i) => Api.Kind(l, i) switch
    {
        LuaKind.Function => 3,
        <= LuaKind.Nil => 1,
        _ => 0,
    };

    public override LuaFunction? Read(nint l, int i) => Api.Kind(l, i) switch
    {
        LuaKind.Function => LuaEnv.Of(l).Translator.FunctionAt(l, i),
        <= LuaKind.Nil => null,
        _ => throw Wrong(l, i),
    };

    public override void Push(nint l, LuaFunction? value)
    {
        if (value == null)
            Api.PushNil(l);
        else
            value.Push(l);
    }
}

internal sealed class DelegateConverter<T> : HandleConverter<T> where T : Delegate
{
    protected override int FitsOther(nint l, int i) => Api.Kind(l, i) == LuaKind.Function ? 3 : 0;

    protected override T ReadOther(nint l, int i) => Api.Kind(l, i) == LuaKind.Function
        ? (T)Delegates.From(LuaEnv.Of(l).Translator.FunctionAt(l, i), typeof(T))
        : throw Wrong(l, i);

    /// <summary>Converts from another delegate type with the same signature.</summary>
    protected override T? Convert(object other) =>
        other is Delegate d ? (T?)Delegate.CreateDelegate(typeof(T), d.Target, d.Method, false) : null;
}

/// <summary>Accepts an object that implements the interface, or a table whose functions and keys do.</summary>
internal sealed class InterfaceConverter<T> : HandleConverter<T> where T : class
{
    protected override int FitsOther(nint l, int i) => Api.Kind(l, i) == LuaKind.Table ? 1 : 0;

    protected override T? ReadOther(nint l, int i) =>
        Api.Kind(l, i) != LuaKind.Table ? throw Wrong(l, i)
        : LuaEnv.Of(l).Translator.Caster(typeof(T)) is Func<nint, int, T?> cast ? cast(l, i)
        : LuaProxy.Create<T>(Conv<LuaTable>.Read(l, i));
}

/// <summary>Scripts refer to types by their tables below `CS`.</summary>
internal sealed class TypeConverter : Converter<Type>
{
    public override int Fits(nint l, int i) =>
        Api.IsNone(l, i) ? 1 : LuaEnv.Of(l).Translator.TypeAt(l, i) != null ? 4 : 0;

    public override Type? Read(nint l, int i) =>
        Api.IsNone(l, i) ? null : LuaEnv.Of(l).Translator.TypeAt(l, i) ?? throw Wrong(l, i);

    public override void Push(nint l, Type? value)
    {
        if (value == null)
            Api.PushNil(l);
        else
            LuaEnv.Of(l).Translator.PushType(l, value);
    }
}

/// <summary>Accepts a coroutine, or a function that becomes one.</summary>
internal sealed class RoutineConverter : HandleConverter<IEnumerator>
{
    protected override int FitsOther(nint l, int i) => Api.Kind(l, i) is LuaKind.Thread or LuaKind.Function ? 2 : 0;

    protected override IEnumerator ReadOther(nint l, int i) =>
        Api.Kind(l, i) is LuaKind.Thread or LuaKind.Function ? LuaRoutine.From(l, i) : throw Wrong(l, i);
}

/// <summary>JSON values of any kind are plain Lua values.</summary>
internal sealed class JsonConverter<T> : Converter<T> where T : JsonNode
{
    public override int Fits(nint l, int i) => 1;

    /// <summary>JSON's null is a value of its own for scripts; here it's a null node.</summary>
    public override T? Read(nint l, int i) => Api.IsNone(l, i) ? null : LuaEnv.Of(l).Json.NodeAt(l, i) switch
    {
        null => null,
        T node => node,
        _ => throw Wrong(l, i),
    };

    public override void Push(nint l, T? value) => Conv<object>.Push(l, value!);
}
