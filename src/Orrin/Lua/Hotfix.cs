using System.Reflection;
using System.Reflection.Emit;

namespace Orrin.Lua;

/// <summary>Replaces methods with Lua functions, using the slots that the weaver added to them.</summary>
internal static class Hotfix
{
    private const BindingFlags All = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic
        | BindingFlags.DeclaredOnly;

    private static readonly Dictionary<FieldInfo, Replaced> Used = [];

    /// <summary>The functions that replace one method. An inherited method can have one for each class.</summary>
    private sealed record Replaced(LuaEnv Env, Dictionary<Type, LuaFunction> ByClass);

    /// <summary>hotfix(type, name, function or nil). The name can select an overload: "SendMsg(String)".</summary>
    public static int Set(nint l, LuaEnv env)
    {
        var (type, name) = Arguments(l);
        var function = Conv<LuaFunction?>.Read(l, 3);
        foreach (var method in Find(type, name))
        {
            var slot = SlotOf(method) ?? throw new LuaException($"{type.Name}.{method.Name} cannot be replaced: "
                + "values, spans, nameless functions and what is marked NoHotfix keep their code");
            if (!Used.TryGetValue(slot, out var replaced) || replaced.Env != env)
                Used[slot] = replaced = new Replaced(env, []);
            if (function == null)
                replaced.ByClass.Remove(type);
            else
                replaced.ByClass[type] = function;
            slot.SetValue(null, replaced.ByClass.Count == 0 ? null : new Replacement(Chosen(l, method, replaced), method));
            if (replaced.ByClass.Count == 0)
                Used.Remove(slot);
        }
        return 0;
    }

    /// <summary>The function to call instead of the method. If derived classes have functions of their own, the one for the object's
    /// nearest class is used, or else the method's own body.</summary>
    private static LuaFunction Chosen(nint l, MethodBase method, Replaced replaced)
    {
        var (env, byClass) = replaced;
        if (byClass.Count == 1 && byClass.TryGetValue(method.DeclaringType!, out var only))
            return only;
        var top = Api.Top(l);
        env.PushErrorHandler(l);
        if (Api.Load(l, [.. "local choose, own = ... return function(self, ...) return (choose(self) or own)(self, ...) end"u8], "=hotfix") != 0)
            throw new LuaException(Api.ToText(l, -1));
        Api.RawGet(l, Api.Registry, env.Prelude.Wrap);
        env.PushCall(l, state =>
        {
            for (var at = ObjectTranslator.SelfAt<object>(state).GetType(); at != null; at = at.BaseType)
                if (byClass.TryGetValue(at, out var function))
                {
                    function.Push(state);
                    return 1;
                }
            Api.PushNil(state);
            return 1;
        });
        env.Call(l, 1, 1, top + 1);
        Push(l, env, [method], Own);
        Api.Remove(l, -2);
        env.Call(l, 2, 1, top + 1);
        var chosen = env.Translator.FunctionAt(l, Api.Top(l));
        Api.SetTop(l, top);
        return chosen;
    }

    /// <summary>original(type, name): the method's own body, even if it is replaced.</summary>
    public static int PushOriginal(nint l, LuaEnv env)
    {
        var (type, name) = Arguments(l);
        return env.Prelude.PushKept(l, (type, name, "original"), () => Push(l, env, Find(type, name), Own));
    }

    private static Func<object?, object?[], object?> Own(MethodBase method)
    {
        var (slot, call) = (SlotOf(method), Direct.Call(method));
        return (self, args) =>
        {
            Replacement.Skipped = slot?.GetValue(null) as Replacement;
            return call(self, args);
        };
    }

    /// <summary>base(type, name): the version that the type's own method overrides.</summary>
    public static int PushBase(nint l, LuaEnv env)
    {
        var (type, name) = Arguments(l);
        return env.Prelude.PushKept(l, (type, name, "base"), () =>
        {
            for (var at = type.BaseType; at != null; at = at.BaseType)
                if (Named(at, name) is { Count: > 0 } found)
                {
                    Push(l, env, found, Direct.Call);
                    return;
                }
            throw new LuaException($"no base class of {type.Name} has a method {name}");
        });
    }

    public static void RemoveAll(LuaEnv env)
    {
        foreach (var slot in Used.Where(u => u.Value.Env == env).Select(u => u.Key).ToArray())
        {
            slot.SetValue(null, null);
            Used.Remove(slot);
        }
    }

    private static void Push(nint l, LuaEnv env, List<MethodBase> methods, Func<MethodBase, Func<object?, object?[], object?>> call)
    {
        env.PushErrorHandler(l);
        var handler = Api.Top(l);
        Api.RawGet(l, Api.Registry, env.Prelude.Wrap);
        env.PushCall(l, new MethodGroup(env, [.. methods.Select(m => new Candidate(m, call(m)))]).Invoke);
        env.Call(l, 1, 1, handler);
    }

    private static (Type, string) Arguments(nint l) =>
        (Exposed.Checked(Conv<Type>.Read(l, 1) ?? throw new LuaException("needs a type, such as CS.Vellaro.Match3.LevelPresenter")),
            Conv<string>.Read(l, 2) ?? throw new LuaException("needs the name of a method"));

    private static List<MethodBase> Find(Type type, string name)
    {
        var found = Named(type, name);
        if (found.Count > 0)
            return found;
        for (var at = type.BaseType; at != null; at = at.BaseType)
            if (Named(at, name) is { Count: > 0 } inherited)
                return !inherited.Exists(m => m.IsStatic || m.IsConstructor) ? inherited
                    : throw new LuaException($"{type.Name} has {name} from {at.Name}: replace it there");
        throw new LuaException($"{type.Name} has no method {name}");
    }

    private static List<MethodBase> Named(Type type, string name)
    {
        var plain = name.Split('(')[0];
        return [.. type.GetMethods(All).Concat<MethodBase>(type.GetConstructors(All)).Where(m => m.Name == plain && !m.IsAbstract
            && (plain == name || name.Replace(" ", "") == SignatureOf(m)))];
    }

    private static string SignatureOf(MethodBase m) =>
        $"{m.Name}({string.Join(',', m.GetParameters().Select(p => Converters.NameOf(p.ParameterType).Replace(" ", "")))})";

    /// <summary>Replaceable methods start by reading their slot.</summary>
    private static FieldInfo? SlotOf(MethodBase method)
    {
        const byte loadStaticField = 0x7E;
        return method.GetMethodBody()?.GetILAsByteArray() is [loadStaticField, var a, var b, var c, var d, ..]
            && method.Module.ResolveField(a | b << 8 | c << 16 | d << 24, method.DeclaringType!.GetGenericArguments(),
                method.IsGenericMethod ? method.GetGenericArguments() : null) is { } field && field.FieldType == typeof(Replacement)
            ? field : null;
    }

    /// <summary>Non-virtual calls, which reach this very method and not an override.</summary>
    private static class Direct
    {
        private static readonly Dictionary<MethodBase, Func<object?, object?[], object?>> Known = [];

        public static Func<object?, object?[], object?> Call(MethodBase method) =>
            Known.TryGetValue(method, out var known) ? known : Known[method] = Compile(method);

        private static Func<object?, object?[], object?> Compile(MethodBase method)
        {
            if (method.ContainsGenericParameters)
                throw new LuaException($"{method.Name} is generic: its own code cannot be called from scripts");
            var compiled = new DynamicMethod(method.Name, typeof(object), [typeof(object), typeof(object[])], method.Module, true);
            var il = compiled.GetILGenerator();
            var parameters = method.GetParameters();
            var locals = new LocalBuilder?[parameters.Length];
            for (var i = 0; i < parameters.Length; i++)
                if (parameters[i].ParameterType is { IsByRef: true } type)
                {
                    locals[i] = il.DeclareLocal(type.GetElementType()!);
                    if (parameters[i].IsOut)
                        continue;
                    LoadArgument(il, i, type.GetElementType()!);
                    il.Emit(OpCodes.Stloc, locals[i]!);
                }
            if (!method.IsStatic)
            {
                il.Emit(OpCodes.Ldarg_0);
                il.Emit(OpCodes.Castclass, method.DeclaringType!);
            }
            for (var i = 0; i < parameters.Length; i++)
                if (locals[i] is { } local)
                    il.Emit(OpCodes.Ldloca, local);
                else
                    LoadArgument(il, i, parameters[i].ParameterType);
            var result = typeof(void);
            if (method is MethodInfo info)
            {
                il.Emit(OpCodes.Call, info);
                result = info.ReturnType;
            }
            else
                il.Emit(OpCodes.Call, (ConstructorInfo)method);
            if (result == typeof(void))
                il.Emit(OpCodes.Ldnull);
            else if (result.IsValueType)
                il.Emit(OpCodes.Box, result);
            for (var i = 0; i < parameters.Length; i++)
                if (locals[i] is { } local)
                {
                    il.Emit(OpCodes.Ldarg_1);
                    il.Emit(OpCodes.Ldc_I4, i);
                    il.Emit(OpCodes.Ldloc, local);
                    il.Emit(OpCodes.Box, local.LocalType);
                    il.Emit(OpCodes.Stelem_Ref);
                }
            il.Emit(OpCodes.Ret);
            return compiled.CreateDelegate<Func<object?, object?[], object?>>();
        }

        private static void LoadArgument(ILGenerator il, int i, Type type)
        {
            il.Emit(OpCodes.Ldarg_1);
            il.Emit(OpCodes.Ldc_I4, i);
            il.Emit(OpCodes.Ldelem_Ref);
            il.Emit(OpCodes.Unbox_Any, type);
        }
    }
}
