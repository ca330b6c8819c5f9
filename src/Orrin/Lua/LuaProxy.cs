/*
 * Lets native code use a Lua table through an interface. Create makes the proxy and then hands it
 * its table, after which interface calls arrive in Invoke. Plain property accessors become key
 * reads and writes, and other methods call the function stored under the method's name.
 */
using System.Reflection;

namespace Orrin.Lua;

/// <summary>A Lua table that stands in for a native interface: methods call its functions with the table first, properties read and
/// write its keys.</summary>
public class LuaProxy : DispatchProxy
{
    public LuaTable Table { get; private set; } = null!;

    internal static T Create<T>(LuaTable table) where T : class
    {
        var proxy = DispatchProxy.Create<T, LuaProxy>();
        ((LuaProxy)(object)proxy).Table = table;
        return proxy;
    }

    protected override object? Invoke(MethodInfo? method, object?[]? args)
    {
        // Checked first, as a table can't be used once its machine has ended.
        if (!Table.Env.IsValid)
            return Calls.Nothing(method!.ReturnType);
        var name = method!.Name;
        // An indexer's getter has arguments, so it goes on to be called as a function named
        // get_Item.
        if (method.IsSpecialName && name.StartsWith("get_", StringComparison.Ordinal) && args is not { Length: > 0 })
            return Table.Read(name[4..], method.ReturnType);
        if (method.IsSpecialName && name.StartsWith("set_", StringComparison.Ordinal) && args is { Length: 1 })
        {
            Table.Set(name[4..], args[0]);
            return null;
        }
        using var function = Table.GetOr<LuaFunction>(name, null) ?? throw new LuaException("no such function " + name);
        return Calls.Invoke(function, method, Table, args ?? []);
    }

    public override bool Equals(object? other) => other is LuaProxy proxy && proxy.Table.Equals(Table);
    public override int GetHashCode() => Table.GetHashCode();
}
