using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Orrin.Lua;

/// The methods that share a name. The best match for the arguments is called; among equals, the first one declared.
internal sealed class MethodGroup
{
    private readonly LuaEnv _env;
    private readonly Candidate[] _plain;
    private readonly MethodInfo[] _generic;
    private readonly Dictionary<string, MethodGroup> _closed = [];
    private readonly Dictionary<Type, MethodGroup> _closedOverOne = [];
    private readonly bool _hasSelf;
    private readonly bool _needsSelf;
    private readonly string _name;

    /// `isMember`: whether it's called on an object. Only extension methods called by the name of their class accept nil
    /// there.
    public MethodGroup(LuaEnv env, List<MethodBase> methods, bool isMember = false)
    {
        _env = env;
        _name = methods.Count > 0 ? methods[0].Name : "";
        _plain = [.. methods.Where(m => !m.IsGenericMethodDefinition && Candidate.Suits(m)).Select(Candidate.Of)];
        _generic = [.. methods.OfType<MethodInfo>().Where(m => m.IsGenericMethodDefinition)];
        _needsSelf = isMember || methods.Exists(m => m is { IsStatic: false, IsConstructor: false });
        _hasSelf = _needsSelf || methods.Exists(m => m.IsDefined(typeof(ExtensionAttribute), false));
    }

    public MethodGroup(LuaEnv env, Candidate[] candidates)
    {
        _env = env;
        _plain = candidates;
        _generic = [];
        _hasSelf = _needsSelf = !candidates[0].Method.IsStatic;
        _name = candidates[0].Method.Name;
    }

    public bool IsUsable => _plain.Length + _generic.Length > 0;
    public bool HasManyResults => _generic.Length > 0 || _plain.Any(c => c.HasManyResults);
    public int ArgumentCount => HasManyResults || _plain.Any(c => c.TakesRest) ? -1 : _plain.Max(c => c.ArgumentCount);

    public int Invoke(nint l)
    {
        if (_needsSelf && Api.IsNone(l, 1))
            throw new LuaException($"{_name} needs an object in front: call members with ':'");
        var given = Api.Top(l);
        while (given > 0 && Api.IsNone(l, given))
            given--;
        if (_generic.Length > 0 && CloseOver(l) is { } closed)
            return closed.Invoke(l);
        if (_plain.Length == 1)
            return _plain[0].Run(l, given);
        Candidate? best = null;
        var bestScore = 0;
        foreach (var candidate in _plain)
        {
            var score = candidate.Score(l, given);
            if (score > bestScore)
                (best, bestScore) = (candidate, score);
        }
        return best != null ? best.Run(l, given) : throw new LuaException(Mismatch(l, given));
    }

    /// Type tables before the other arguments are the type arguments of a generic method; they are removed from the stack.
    private MethodGroup? CloseOver(nint l)
    {
        var first = _hasSelf ? 2 : 1;
        // Nearly all generic methods take one type, such as GetComponent.
        if (_env.Translator.TypeAt(l, first) is { } one && _closedOverOne.TryGetValue(one, out var known) && _env.Translator.TypeAt(l, first + 1) == null)
        {
            Api.Remove(l, first);
            return known;
        }
        var types = new List<Type>();
        while (_env.Translator.TypeAt(l, first + types.Count) is { } type)
            types.Add(type);
        for (var count = types.Count; count > 0; count--)
        {
            var fitting = _generic.Where(m => m.GetGenericArguments().Length == count).ToArray();
            if (fitting.Length == 0)
                continue;
            var key = string.Join(',', types.Take(count).Select(t => t.TypeHandle.Value));
            if (!_closed.TryGetValue(key, out var group))
                _closed[key] = group = new MethodGroup(_env, [.. fitting.Select(m => m.MakeGenericMethod([.. types.Take(count)]))]);
            if (types.Count == 1)
                _closedOverOne[types[0]] = group;
            for (var i = 0; i < count; i++)
                Api.Remove(l, first);
            return group;
        }
        return _plain.Length > 0 ? null : throw new LuaException($"{_generic[0].Name} takes its types first, such as CS.Orrin.Label");
    }

    private string Mismatch(nint l, int given)
    {
        var name = $"{Converters.NameOf(_plain[0].Method.DeclaringType!)}.{_plain[0].Method.Name}";
        var args = string.Join(", ", Enumerable.Range(1, given).Select(i => ObjectTranslator.Describe(l, i)));
        return $"no {name} takes ({args}); there are: {string.Join("; ", _plain.Select(c => c.Signature))}";
    }

    internal static object CheckedSelf(nint l, Type type)
    {
        var self = ObjectTranslator.SelfAt<object>(l);
        return type.IsInstanceOfType(self) ? self
            : throw new LuaException($"needs a {Converters.NameOf(type)} in front, got {ObjectTranslator.Describe(l, 1)}: call members with ':'");
    }
}

/// One native method as called by scripts: at first by reflection. If it is used often it is compiled, in the background so
/// that no frame waits for it, and stays compiled for all later scripts.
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

    /// `invoke` replaces the usual call; a constructor then works on an existing object.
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

    /// Pointers and spans cannot come from scripts.
    public static bool Suits(MethodBase method) =>
        !method.GetParameters().Select(p => p.ParameterType.IsByRef ? p.ParameterType.GetElementType()! : p.ParameterType)
            .Append((method as MethodInfo)?.ReturnType ?? typeof(void))
            .Any(t => t.IsByRefLike || t.IsPointer || t.IsByRef || t.IsFunctionPointer);

    /// 0 if the arguments do not match.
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

    /// Takes an array or a script's list as it is, or else collects all remaining arguments, including nils.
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

    /// Where any value is allowed, a table counts as a single value, not as the list.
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

    /// The object that the method is called on; for value types, a reference into its box.
    internal static Expression Self(Expression l, Type type)
    {
        if (!type.IsValueType)
            return Expression.Call(typeof(ObjectTranslator), nameof(ObjectTranslator.SelfAt), [type], l);
        return Expression.Unbox(Expression.Call(typeof(ObjectTranslator), nameof(ObjectTranslator.BoxAt), [type], l), type);
    }
}
