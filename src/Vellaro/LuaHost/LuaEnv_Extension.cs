using System.Collections;

namespace ZEPHEngine.Lua;

public enum PanicActionType
{
    Continue = 0,
    Abort = 1,
}

/// <summary>The host's additions to the Lua machine.</summary>
[NoHotfix]
public static class LuaEnv_Extension
{
    public static void SetCustomPanic(this LuaEnv env, PanicActionType action) => env.PanicResult = (int)action;

    public static void RegisterGlobalFunctions(this LuaEnv env)
    {
        env.Global.Set("cslist_to_lua", (CSListToLuaFunction)((object? list, out Type? type) => CSListToLua(env, list, out type)));
        env.Global.Set("lualist_to_cs", (Func<object?, object?, object?>)LuaListToCS);
    }

    public static float GetTotalMemory(this LuaEnv env) => (float)env.MemoryKb;

    private delegate LuaTable? CSListToLuaFunction(object? list, out Type? type);

    /// <summary>The elements as a Lua array, and the list's type for converting it back.</summary>
    private static LuaTable? CSListToLua(LuaEnv env, object? list, out Type? type)
    {
        type = null;
        if (list is not IList items)
            return null;
        type = list.GetType();
        var table = env.NewTable();
        for (var i = 0; i < items.Count; i++)
            table.Set(i + 1, items[i]);
        return table;
    }

    /// <summary>Anything else than a table and the type of a list gives nothing.</summary>
    private static object? LuaListToCS(object? list, object? type) =>
        list is LuaTable table && type is Type wanted && typeof(IList).IsAssignableFrom(wanted) ? table.Cast(wanted) : null;
}
