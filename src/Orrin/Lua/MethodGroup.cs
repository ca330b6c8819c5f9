/*
 * Chooses and runs one of the overloads behind a name. Invoke drops trailing nils, then lets
 * CloseOver turn leading type arguments into a group of closed methods, which handles the rest of
 * the call. Otherwise a sole candidate runs at once, and among several the highest score decides.
 * Closed groups are kept in plain dictionaries, so a group must not be called from two threads at
 * a time.
 */
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Orrin.Lua;

/// <summary>The methods that share a name. The best match for the arguments is called; among equals, the first one declared.</summary>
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

    /// <summary>`isMember`: whether it's called on an object. Only extension methods called by the name of their class accept nil
    /// there.</summary>
    public MethodGroup(LuaEnv env, List<MethodBase> methods, bool isMember = false)
    {
        _env = env;
        _name = methods.Count > 0 ? methods[0].Name : "";
        _plain = [.. methods.Where(m => !m.IsGenericMethodDefinition && Candidate.Suits(m)).Select(Candidate.Of)];
        _generic = [.. methods.OfType<MethodInfo>().Where(m => m.IsGenericMethodDefinition)];
        // Reflection counts constructors as instance methods, but they are called without an
        // object.
        _needsSelf = isMember || methods.Exists(m => m is { IsStatic: false, IsConstructor: false });
        _hasSelf = _needsSelf || methods.Exists(m => m.IsDefined(typeof(ExtensionAttribute), false));
    }

    public MethodGroup(LuaEnv env, Candidate[] candidates)
    {
        _env = env;
        _plain = candidates;
        _generic = [];
        // The first candidate speaks for all, so the array must not be empty or mix static and
        // instance methods.
        _hasSelf = _needsSelf = !candidates[0].Method.IsStatic;
        _name = candidates[0].Method.Name;
    }

    public bool IsUsable => _plain.Length + _generic.Length > 0;
    public bool HasManyResults => _generic.Length > 0 || _plain.Any(c => c.HasManyResults);
    /// <summary>
    /// -1 means no fixed count. Otherwise the longest overload decides: with overloads of 1 and 3
    /// arguments this is 3.
    /// </summary>
    public int ArgumentCount => HasManyResults || _plain.Any(c => c.TakesRest) ? -1 : _plain.Max(c => c.ArgumentCount);

    public int Invoke(nint l)
    {
        if (_needsSelf && Api.IsNone(l, 1))
            throw new LuaException($"{_name} needs an object in front: call members with ':'");
        // Only nils at the end count as not given: (1, nil) leaves 1, but (nil, 2) leaves 2.
        var given = Api.Top(l);
        while (given > 0 && Api.IsNone(l, given))
            given--;
        // The closed group counts the arguments anew, as CloseOver has shortened the stack.
        if (_generic.Length > 0 && CloseOver(l) is { } closed)
            return closed.Invoke(l);
        if (_plain.Length == 1)
            return _plain[0].Run(l, given);
        Candidate? best = null;
        // A candidate must score above 0 to be chosen, and a later one must beat the best so far,
        // so ties go to the earlier.
        var bestScore = 0;
        foreach (var candidate in _plain)
        {
            var score = candidate.Score(l, given);
            if (score > bestScore)
                (best, bestScore) = (candidate, score);
        }
        return best != null ? best.Run(l, given) : throw new LuaException(Mismatch(l, given));
    }

    /// <summary>Type tables before the other arguments are the type arguments of a generic method; they are removed from the
    /// stack.</summary>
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
        // Tries the longest run of types first. If two are given but the methods take one, the
        // second stays on the stack as an ordinary argument.
        for (var count = types.Count; count > 0; count--)
        {
            var fitting = _generic.Where(m => m.GetGenericArguments().Length == count).ToArray();
            if (fitting.Length == 0)
                continue;
            // The key lists the type handles in order, so the same two types swapped give another
            // group.
            var key = string.Join(',', types.Take(count).Select(t => t.TypeHandle.Value));
            if (!_closed.TryGetValue(key, out var group))
                _closed[key] = group = new MethodGroup(_env, [.. fitting.Select(m => m.MakeGenericMethod([.. types.Take(count)]))]);
            // Kept only when a single type was given, the same case that the quick lookup above
            // accepts.
            if (types.Count == 1)
                _closedOverOne[types[0]] = group;
            // Each removal moves the next type down into the same slot, so the index stays the
            // same.
            for (var i = 0; i < count; i++)
                Api.Remove(l, first);
            return group;
        }
        // With plain methods in the group, null lets them be tried with the type tables as
        // ordinary arguments.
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
        // The test is false for null as well, so a missing object ends in the same exception.
        return type.IsInstanceOfType(self) ? self
            : throw new LuaException($"needs a {Converters.NameOf(type)} in front, got {ObjectTranslator.Describe(l, 1)}: call members with ':'");
    }
}
