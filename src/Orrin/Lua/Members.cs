/*
 * Tells a script what a name means on a native type. For a static scope, Describe first tries
 * PushOfType; then come properties and fields, then methods, and last the add_ and remove_ forms
 * for delegates. Each answer is a kind number followed by the values of that kind, and the
 * returned int counts what was pushed, with 0 for no such member. Methods run through MethodGroup,
 * while fields start with reflection and have compiled versions made by MakeCall.
 */
using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Reflection;

namespace Orrin.Lua;

[Flags]
internal enum Scope
{
    /// <summary>
    /// As this is zero, HasFlag(Instance) is true for any scope. Test for a missing Static flag
    /// instead.
    /// </summary>
    Instance = 0,
    Static = 1,
    Private = 2,
}

/// <summary>Finds the members of native types by name when a script first asks for them.</summary>
internal static class Members
{
    /// <summary>
    /// The kind fixes how many values follow: three after Method, two after Value, one after
    /// Constant.
    /// </summary>
    private const int Method = 1;
    private const int Value = 2;
    private const int Constant = 3;

    /// <summary>Compiled accessors for fields that are used often, shared by all scripts.</summary>
    private static readonly ConcurrentDictionary<FieldInfo, Task<NativeCall>> Readers = new(), Writers = new();

    /// <summary>Pushes the member's kind and the functions that call, read or write it; nothing if there is no such member.</summary>
    public static int Describe(nint l, LuaEnv env, Type type, string name, Scope scope)
    {
        // A type that isn't exposed answers to ToString alone.
        if (!Exposed.Allows(type))
            return name is "ToString" ? PushMethods(l, env, Methods(type, name, Scope.Instance)) : 0;
        // Other members would let scripts call anything.
        if (typeof(Delegate).IsAssignableFrom(type) && name is not ("Invoke" or "ToString" or "Equals" or "op_Equality" or "Combine" or "Remove"))
            return 0;
        if (scope.HasFlag(Scope.Static) && PushOfType(l, env, type, name, scope) is > 0 and var pushed)
            return pushed;
        // Arrays have no get_Item or set_Item method. The runtime gives them Get and Set, which
        // take one index per dimension.
        if (type.IsArray && name is "get_Item" or "set_Item")
            name = name == "get_Item" ? "Get" : "Set";
        if (name is "IsNull" or "IsValid" && typeof(EngineObject).IsAssignableFrom(type) && !scope.HasFlag(Scope.Static))
        {
            var test = new MethodGroup(env, Methods(type, name, scope));
            // A userdata with no object behind it can't serve as self, so the answer is given
            // here: true for IsNull, false for IsValid. Anything else goes to the real method.
            return PushRaw(l, env, state => Api.Kind(state, 1) == LuaKind.Userdata && ObjectTranslator.ObjectAt(state, 1) == null
                ? One(state, name == "IsNull") : test.Invoke(state), 1);
        }
        if (type.IsEnum && name is "Value")
            return PushValue(l, env, static l => One(l, Convert.ToInt64(ObjectTranslator.SelfAt<Enum>(l))), null);
        if (type.IsEnum && name is "Name")
            return PushValue(l, env, static l => One(l, ObjectTranslator.SelfAt<Enum>(l).ToString()), null);

        // The first field or plain property wins over methods of the same name. Indexed properties
        // are passed over, and scripts reach them by their get_ and set_ methods.
        foreach (var member in Declared.Named<MemberInfo>(type, name, scope))
            if (member is PropertyInfo property && property.GetIndexParameters().Length == 0)
                return PushProperty(l, env, property, scope);
            else if (member is FieldInfo field)
                return PushField(l, env, field);
        var methods = Methods(type, name, scope);
        // Extension methods come after the type's own, so an own method wins when both match
        // equally well.
        if (!scope.HasFlag(Scope.Static))
            methods.AddRange(Exposed.ExtensionsOf(type, name));
        // Real events have add_ and remove_ methods, which are found above. PushHandlers gets its
        // turn only when no method has the name.
        return methods.Count > 0 ? PushMethods(l, env, methods, isMember: !scope.HasFlag(Scope.Static)) : PushHandlers(l, env, type, name, scope);
    }

    /// <summary>Finds everything that scripts may ask of a type in advance. Works on any thread: the results are kept by `Declared`
    /// and `Candidate`.</summary>
    public static void Prepare(Type type)
    {
        // Open generic methods are left out, as their parameter types aren't fixed until
        // MethodGroup closes them at a call.
        foreach (var method in Declared.By(type).SelectMany(named => named).OfType<MethodInfo>())
            if (method.IsPublic && !method.ContainsGenericParameters && !Exposed.IsHidden(method) && Candidate.Suits(method))
                Candidate.Of(method);
    }

    /// <summary>Members of the type itself: constructors, nested types, enumeration members, type arguments.</summary>
    private static int PushOfType(nint l, LuaEnv env, Type type, string name, Scope scope)
    {
        if (name == ".ctor")
        {
            // Calling an open generic type gives a closed type, not an object: with two type
            // parameters, arguments 1 and 2 are read as types.
            if (type.IsGenericTypeDefinition)
                return PushRaw(l, env, state => One(state, type.MakeGenericType(
                    [.. Enumerable.Range(1, type.GetGenericArguments().Length).Select(i => Conv<Type>.Read(state, i))])), -1);
            if (type.IsEnum)
                return PushRaw(l, env, state =>
                {
                    var converter = Converters.Of(type);
                    converter.PushAny(state, converter.ReadAny(state, 1));
                    return 1;
                }, 1);
            if (type.IsAbstract)
                return 0;
            // Constructors are instance members, so the Static flag that led here is masked off
            // and only Private is passed on.
            var makers = Declared.By(type)[name].Where(m => Declared.IsIn(scope & Scope.Private, m) && !Exposed.IsHidden(m)).Cast<MethodBase>().ToList();
            // A struct need not declare a constructor without arguments, so Default closed over
            // the type serves as one. It goes last, so a declared one wins a tie.
            if (type.IsValueType)
                makers.Add(typeof(Members).GetMethod(nameof(Default), BindingFlags.Static | BindingFlags.NonPublic)!.MakeGenericMethod(type));
            return PushMethods(l, env, makers);
        }
        if (type.GetNestedType(name, BindingFlags.Public | (scope.HasFlag(Scope.Private) ? BindingFlags.NonPublic : 0)) is { } nested
            && !Exposed.IsHidden(nested))
        {
            Api.Push(l, (long)Constant);
            env.Translator.PushType(l, nested);
            return 2;
        }
        if (Declared.Named<FieldInfo>(type, name, scope).FirstOrDefault() is { IsLiteral: true } literal)
        {
            Api.Push(l, (long)Constant);
            var value = literal.GetRawConstantValue();
            // The raw constant of an enumeration member is its bare number, so it's turned back
            // into the enumeration before it's pushed.
            Converters.Of(literal.FieldType).PushAny(l, literal.FieldType.IsEnum ? Enum.ToObject(literal.FieldType, value!) : value);
            return 2;
        }
        return 0;
    }

    private static T Default<T>() => default!;

    private static List<MethodBase> Methods(Type type, string name, Scope scope)
    {
        var found = new List<MethodBase>();
        // A method with the same parameters as one already found is dropped, so the order of
        // Declared.Named decides which one stays.
        foreach (var method in Declared.Named<MethodInfo>(type, name, scope))
            if (!found.Exists(m => Overrides(m, method)))
                found.Add(method);
        // Reflection on an interface doesn't list the members of the interfaces it extends, so
        // they are added here.
        if (type.IsInterface)
            found.AddRange(type.GetInterfaces().SelectMany(inherited => Declared.Named<MethodInfo>(inherited, name, scope)));
        return found;
    }

    /// <summary>
    /// Return types don't count, so a redeclared method with another return type also replaces the
    /// earlier one. Being generic does count: Get(Type) and Get&lt;T&gt;(Type) both stay.
    /// </summary>
    private static bool Overrides(MethodBase derived, MethodBase inherited) =>
        derived.GetParameters().Select(p => p.ParameterType).SequenceEqual(inherited.GetParameters().Select(p => p.ParameterType))
        && derived.IsGenericMethodDefinition == inherited.IsGenericMethodDefinition;

    private static int PushMethods(nint l, LuaEnv env, List<MethodBase> methods, bool isMember = false)
    {
        var group = new MethodGroup(env, methods, isMember);
        // Must come before ArgumentCount is read, since its Max throws on an empty group.
        if (!group.IsUsable)
            return 0;
        Api.Push(l, (long)Method);
        env.PushCall(l, group.Invoke);
        Api.Push(l, (long)group.ArgumentCount);
        Api.Push(l, group.HasManyResults);
        return 4;
    }

    private static int PushRaw(nint l, LuaEnv env, NativeCall call, int count)
    {
        Api.Push(l, (long)Method);
        env.PushCall(l, call);
        Api.Push(l, (long)count);
        Api.Push(l, false);
        return 4;
    }

    private static int PushValue(nint l, LuaEnv env, NativeCall? get, NativeCall? set)
    {
        Api.Push(l, (long)Value);
        Push(get);
        Push(set);
        return 3;

        void Push(NativeCall? call)
        {
            if (call == null)
                Api.PushNil(l);
            else
                env.PushCall(l, call);
        }
    }

    private static int PushProperty(nint l, LuaEnv env, PropertyInfo property, Scope scope)
    {
        // Without the Private flag, a non-public accessor comes back as null, so a property with a
        // private setter gets nil in the setter's place.
        var hidden = scope.HasFlag(Scope.Private);
        return PushValue(l, env, Of(property.GetGetMethod(hidden)), Of(property.GetSetMethod(hidden)));

        NativeCall? Of(MethodInfo? accessor) => accessor == null ? null : new MethodGroup(env, [accessor]).Invoke;
    }

    private static int PushField(nint l, LuaEnv env, FieldInfo field)
    {
        var converter = Converters.Of(field.FieldType);
        // Self takes slot 1 for an instance field, so the value to write is in slot 2; a static
        // field has it in slot 1.
        var first = field.IsStatic ? 1 : 2;
        Api.Push(l, (long)Value);
        // The compiled call from MakeCall must use the same slots and return the same count as
        // this one, so change both together.
        env.PushCall(l, state =>
        {
            converter.PushAny(state, field.GetValue(Self(state)));
            return 1;
        }, () => Compile(field, writes: false));
        if (field.IsInitOnly)
            Api.PushNil(l);
        else
            env.PushCall(l, state =>
            {
                field.SetValue(Self(state), converter.ReadAny(state, first));
                return 0;
            }, () => Compile(field, writes: true));
        return 3;

        object? Self(nint state) => field.IsStatic ? null : MethodGroup.CheckedSelf(state, field.DeclaringType!);
    }

    /// <summary>For a destroyed object: true and the value if it has such a field or property, otherwise false.</summary>
    public static int ReadGone(nint l)
    {
        // A failure leaves one value and a success two, so a field that holds null can be told
        // from a missing one.
        if (ObjectTranslator.GoneAt(l, 1) is not { } gone || Api.Kind(l, 2) != LuaKind.String
            || Declared.Named<MemberInfo>(gone.Type, Api.ToText(l, 2), Scope.Private).FirstOrDefault(m => m is FieldInfo or PropertyInfo) is not { } member)
            return One(l, false);
        Api.Push(l, true);
        Conv<object?>.Push(l, gone.Read(member));
        return 2;
    }

    /// <summary>
    /// The cache holds the task, not its result, so asking for an accessor doesn't wait for the
    /// compiler.
    /// </summary>
    private static Task<NativeCall> Compile(FieldInfo field, bool writes) =>
        (writes ? Writers : Readers).GetOrAdd(field, static (place, writes) => Task.Run(() => MakeCall(place, writes)), writes);

    private static NativeCall MakeCall(FieldInfo field, bool writes)
    {
        var l = Expression.Parameter(typeof(nint));
        var place = Expression.Field(field.IsStatic ? null : Candidate.Self(l, field.DeclaringType!), field);
        var conv = typeof(Conv<>).MakeGenericType(field.FieldType);
        Expression body = writes
            ? Expression.Assign(place, Expression.Call(conv.GetMethod("Read")!, l, Expression.Constant(field.IsStatic ? 1 : 2)))
            : Expression.Call(conv.GetMethod("Push")!, l, place);
        // The block ends in the number of results, which a NativeCall has to return: 0 after a
        // write, 1 after a read.
        return Expression.Lambda<NativeCall>(Expression.Block(body, Expression.Constant(writes ? 0 : 1)), l).Compile();
    }

    /// <summary>`add_X` and `remove_X` for fields and properties that hold handlers, as for events.</summary>
    private static int PushHandlers(nint l, LuaEnv env, Type type, string name, Scope scope)
    {
        var adds = name.StartsWith("add_", StringComparison.Ordinal);
        if (!adds && !name.StartsWith("remove_", StringComparison.Ordinal))
            return 0;
        // Skips the prefix, 4 or 7 characters: add_Changed and remove_Changed both give Changed.
        var member = name[(adds ? 4 : 7)..];
        var field = Declared.Named<FieldInfo>(type, member, scope).FirstOrDefault();
        var property = field == null ? Declared.Named<PropertyInfo>(type, member, scope).FirstOrDefault() : null;
        if ((field?.FieldType ?? property?.PropertyType) is not { } handler || !typeof(Delegate).IsAssignableFrom(handler))
            return 0;
        var isStatic = scope.HasFlag(Scope.Static);
        var converter = Converters.Of(handler);
        return PushRaw(l, env, state =>
        {
            var self = isStatic ? null : MethodGroup.CheckedSelf(state, type);
            var one = (Delegate?)converter.ReadAny(state, isStatic ? 1 : 2);
            var all = (Delegate?)(field != null ? field.GetValue(self) : property!.GetValue(self));
            // Delegates are immutable, so the new list has to be stored back. Combine accepts null
            // on either side, and removing the last handler gives null.
            all = adds ? Delegate.Combine(all, one) : Delegate.Remove(all, one);
            if (field != null)
                field.SetValue(self, all);
            else
                property!.SetValue(self, all);
            return 0;
        }, isStatic ? 1 : 2);
    }

    private static int One<T>(nint l, T value)
    {
        Conv<T>.Push(l, value);
        return 1;
    }
}
