namespace ZEPHEngine.Lua;

/// <summary>Calls a table's functions with the values of parameters.</summary>
[NoHotfix]
public static class LuaTableParams
{
    public static void CallActionWithParams(this LuaTable table, string name, LuaParam[]? values) =>
        table.CallActionWithObjects(name, ValuesOf(values));

    public static void CallStaticActionWithParams(this LuaTable table, string name, LuaParam[]? values) =>
        table.CallStaticActionWithObjects(name, ValuesOf(values));

    public static R? CallFuncWithParams<R>(this LuaTable table, string name, LuaParam[]? values) =>
        table.CallFuncWithObjects<R>(name, ValuesOf(values));

    public static R? CallStaticFuncWithParams<R>(this LuaTable table, string name, LuaParam[]? values) =>
        table.CallStaticFuncWithObjects<R>(name, ValuesOf(values));

    private static object?[]? ValuesOf(LuaParam[]? values) => values == null ? null : [.. values.Select(p => p.GetValue())];
}
