using System.Reflection;
using System.Reflection.Emit;

namespace Orrin.Lua;

/// Replaces methods by Lua functions through the slots that the weaver gave them.
internal static class Hotfix
{
    private const BindingFlags All = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic
        | BindingFlags.DeclaredOnly;

    private static readonly Dictionary<FieldInfo, LuaEnv> Used = [];

    /// hotfix(type, name, function or nil). The name may say which overload: "SendMsg(String)".
    public static int Set(nint l, LuaEnv env)
    {
        var (type, name) = Arguments(l);
        var function = Conv<LuaFunction?>.Read(l, 3);
        foreach (var method in Find(type, name))
        {
            var slot = SlotOf(method) ?? throw new LuaException($"{type.Name}.{method.Name} cannot be replaced: "
                + "values, spans, nameless functions and what is marked NoHotfix keep their code");
            slot.SetValue(null, function == null ? null : new Replacement(function, method));
            if (function == null)
                Used.Remove(slot);
            else
                Used[slot] = env;
        }
        return 0;
    }

    /// original(type, name): the method's own body, whatever replaces it.
    public static int PushOriginal(nint l, LuaEnv env)
    {
        var (type, name) = Arguments(l);
        return env.Prelude.PushKept(l, (type, name, "original"), () => Push(l, env, Find(type, name), method =>
        {
            var (slot, call) = (SlotOf(method), Direct.Call(method));
            return (self, args) =>
            {
                Replacement.Skipped = slot?.GetValue(null) as Replacement;
                return call(self, args);
            };
        }));
    }

    /// base(type, name): the version that the type's own one overrides.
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
        foreach (var slot in Used.Where(u => u.Value == env).Select(u => u.Key).ToArray())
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
            if (Named(at, name).Count > 0)
                throw new LuaException($"{type.Name} has {name} from {at.Name}: replace it there");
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

    /// A replaceable method begins by reading its slot.
    private static FieldInfo? SlotOf(MethodBase method)
    {
        const byte loadStaticField = 0x7E;
        return method.GetMethodBody()?.GetILAsByteArray() is [loadStaticField, var a, var b, var c, var d, ..]
            && method.Module.ResolveField(a | b << 8 | c << 16 | d << 24, method.DeclaringType!.GetGenericArguments(),
                method.IsGenericMethod ? method.GetGenericArguments() : null) is { } field && field.FieldType == typeof(Replacement)
            ? field : null;
    }

    /// Calls that reach this very method, not what overrides it.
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
