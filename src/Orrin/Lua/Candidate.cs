using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Reflection;

namespace Orrin.Lua;

/// <summary>One native method as called by scripts: at first by reflection. If it is used often it is compiled, in the background so
/// that no frame waits for it, and stays compiled for all later scripts.</summary>
internal sealed class Candidate
{
    private static readonly ConcurrentDictionary<MethodBase, Candidate> Known = new();

    private sealed record Parameter(Converter Converter, Type Type, bool IsIn, bool IsOut, bool IsOptional, object? Default);

    private readonly Parameter[] _parameters;
    private readonly Converter? _result;
    private readonly Converter? _rest;
    private readonly int _self;
    private readonly bool _isFixed;
    private readonly Func<object?, object?[], object?> _invoke;
    private Task<Func<nint, int, int>>? _compiling;
    private Func<nint, int, int>? _fast;
    private int _uses;

    /// <summary>`invoke` replaces the usual call; a constructor then works on an existing object.</summary>
    public Candidate(MethodBase method, Func<object?, object?[], object?>? invoke = null)
    {
        Method = method;
        _self = method.IsStatic || method.IsConstructor && invoke == null ? 0 : 1;
        _isFixed = invoke != null;
        var parameters = method.GetParameters();
        TakesRest = parameters.Length > 0 && parameters[^1].IsDefined(typeof(ParamArrayAttribute), false);
        _parameters = [.. parameters.Select(p =>
        {
            var type = p.ParameterType.IsByRef ? p.ParameterType.GetElementType()! : p.ParameterType;
            return new Parameter(Converters.Of(type), type, !p.IsOut || p.IsIn, p.ParameterType.IsByRef && !p.IsIn, p.IsOptional,
                p.HasDefaultValue ? p.DefaultValue : null);
        })];
        if (TakesRest)
            _rest = Converters.Of(parameters[^1].ParameterType.GetElementType()!);
        if (method is MethodInfo { ReturnType: var type } && type != typeof(void))
            _result = Converters.Of(type);
        if (invoke != null)
            _invoke = invoke;
        else if (method is MethodInfo info)
        {
            var invoker = MethodInvoker.Create(info);
            _invoke = (self, args) => invoker.Invoke(self, args.AsSpan());
        }
        else
        {
            _result = Converters.Of(method.DeclaringType!);
            var invoker = ConstructorInvoker.Create((ConstructorInfo)method);
            _invoke = (_, args) => invoker.Invoke(args.AsSpan());
        }
    }

    public static Candidate Of(MethodBase method) => Known.GetOrAdd(method, static m => new Candidate(m));

    public MethodBase Method { get; }
    public bool TakesRest { get; }
    public bool HasManyResults => _parameters.Any(p => p.IsOut);
    public int ArgumentCount => _self + _parameters.Count(p => p.IsIn);
    public string Signature => $"{Method.Name}({string.Join(", ", _parameters.Select(p => Converters.NameOf(p.Type)))})";

    /// <summary>Pointers and spans cannot come from scripts.</summary>
    public static bool Suits(MethodBase method) =>
        !method.GetParameters().Select(p => p.ParameterType.IsByRef ? p.ParameterType.GetElementType()! : p.ParameterType)
            .Append((method as MethodInfo)?.ReturnType ?? typeof(void))
            .Any(t => t.IsByRefLike || t.IsPointer || t.IsByRef || t.IsFunctionPointer);

    /// <summary>0 if the arguments do not match.</summary>
    public int Score(nint l, int given)
    {
        var (score, at) = (1000, 1 + _self);
        for (var i = 0; i < _parameters.Length; i++)
        {
            var p = _parameters[i];
            if (!p.IsIn)
                continue;
            if (TakesRest && i == _parameters.Length - 1)
                return score - 1;
            if (at > given)
            {
                if (!p.IsOptional && p.Converter.Fits(l, at) == 0)
                    return 0;
                score -= p.IsOptional ? 1 : 10;
            }
            else
            {
                var fit = p.Converter.Fits(l, at);
                if (fit == 0)
                    return 0;
                score += fit * 3;
            }
            at++;
        }
        return given >= at ? 0 : score;
    }

    public int Run(nint l, int given)
    {
        if (_fast != null)
            return _fast(l, given);
        if (_compiling is { IsCompletedSuccessfully: true })
            _fast = _compiling.GetAwaiter().GetResult();
        else if (++_uses == LuaEnv.UsesBeforeCompiling && !HasManyResults && !TakesRest && !_isFixed)
            _compiling = Task.Run(Compile);
        return RunSlow(l, given);
    }

    private int RunSlow(nint l, int given)
    {
        var args = new object?[_parameters.Length];
        var at = 1 + _self;
        for (var i = 0; i < args.Length; i++)
        {
            var p = _parameters[i];
            if (!p.IsIn)
                continue;
            args[i] = TakesRest && i == args.Length - 1 ? ReadRest(l, at, p)
                : at > given && p.IsOptional ? p.Default
                : Read(l, at, p, i);
            at++;
        }
        if (at <= given && !TakesRest)
            throw new LuaException($"{Signature} was given {given - _self} arguments");
        var result = _invoke(_self == 0 ? null : MethodGroup.CheckedSelf(l, Method.DeclaringType!), args);
        var count = 0;
        if (_result != null)
        {
            _result.PushAny(l, result);
            count++;
        }
        for (var i = 0; i < args.Length; i++)
            if (_parameters[i].IsOut)
            {
                _parameters[i].Converter.PushAny(l, args[i]);
                count++;
            }
        return count;
    }

    private object? Read(nint l, int at, Parameter p, int i)
    {
        try
        {
            return p.Converter.ReadAny(l, at);
        }
        catch (InvalidCastException e)
        {
            throw new LuaException($"{Signature}, argument {i + 1}: {e.Message}", "", e);
        }
    }

    /// <summary>Takes an array or a script's list as it is, or else collects all remaining arguments, including nils.</summary>
    private object? ReadRest(nint l, int at, Parameter p)
    {
        var given = Api.Top(l);
        if (at == given && Api.Kind(l, at) == LuaKind.Userdata && p.Type.IsInstanceOfType(ObjectTranslator.ObjectAt(l, at)))
            return ObjectTranslator.ObjectAt(l, at);
        if (at == given && IsListOfRest(l, at))
            return p.Converter.ReadAny(l, at);
        var rest = Array.CreateInstance(p.Type.GetElementType()!, Math.Max(0, given - at + 1));
        for (var i = 0; i < rest.Length; i++)
            rest.SetValue(_rest!.ReadAny(l, at + i), i);
        return rest;
    }

    /// <summary>Where any value is allowed, a table counts as a single value, not as the list.</summary>
    private bool IsListOfRest(nint l, int at)
    {
        if (_rest is AnyConverter || Api.Kind(l, at) != LuaKind.Table || LuaEnv.Of(l).Translator.TypeAt(l, at) != null)
            return false;
        if (LuaEnv.Of(l).LengthOf(l, at) == 0)
            return _rest!.Fits(l, at) == 0;
        Api.Push(l, 1L);
        LuaEnv.Of(l).Index(l, at, 1);
        var fits = _rest!.Fits(l, -1) > 0;
        Api.Pop(l);
        return fits;
    }

    private Func<nint, int, int> Compile()
    {
        var l = Expression.Parameter(typeof(nint));
        var given = Expression.Parameter(typeof(int));
        var args = _parameters.Select((p, i) =>
        {
            var at = Expression.Constant(1 + _self + i);
            Expression read = Expression.Call(typeof(Conv<>).MakeGenericType(p.Type).GetMethod("Read")!, l, at);
            return p.IsOptional
                ? Expression.Condition(Expression.GreaterThan(at, given), Constant(p), read)
                : read;
        });
        Expression call = Method is ConstructorInfo constructor
            ? Expression.New(constructor, args)
            : Expression.Call(_self == 0 ? null : Self(l, Method.DeclaringType!), (MethodInfo)Method, args);
        Expression body = _result == null
            ? Expression.Block(call, Expression.Constant(0))
            : Expression.Block(Expression.Call(typeof(Conv<>).MakeGenericType(call.Type).GetMethod("Push")!, l, call), Expression.Constant(1));
        return Expression.Lambda<Func<nint, int, int>>(body, l, given).Compile();
    }

    private static Expression Constant(Parameter p) =>
        p.Default == null ? Expression.Default(p.Type)
        : Expression.Convert(Expression.Constant(p.Type.IsEnum ? Enum.ToObject(p.Type, p.Default) : p.Default), p.Type);

    /// <summary>The object that the method is called on; for value types, a reference into its box.</summary>
    internal static Expression Self(Expression l, Type type)
    {
        if (!type.IsValueType)
            return Expression.Call(typeof(ObjectTranslator), nameof(ObjectTranslator.SelfAt), [type], l);
        return Expression.Unbox(Expression.Call(typeof(ObjectTranslator), nameof(ObjectTranslator.BoxAt), [type], l), type);
    }
}
