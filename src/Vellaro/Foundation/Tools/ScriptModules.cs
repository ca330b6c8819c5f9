namespace Vellaro.Tools;

/// <summary>Short calls into script modules. Without scripts, or without the module, the result is the default.</summary>
public static class ScriptModules
{
    public static R? Ask<R>(string module, Func<LuaTable, R?> ask)
    {
        using var table = LuaEnvManager.GetInstance() is { IsValid: true } lua ? lua.RequireAndGetLocalTable(module) : null;
        return table == null ? default : ask(table);
    }

    public static void Tell(string module, Action<LuaTable> tell) => Ask(module, table =>
    {
        tell(table);
        return true;
    });

    /// <summary>The module's singleton, as returned by its `GetInstance`.</summary>
    public static R? AskInstance<R>(string module, Func<LuaTable, R?> ask) => Ask(module, table =>
    {
        using var instance = table.CallStaticFunc<LuaTable>("GetInstance");
        return instance == null ? default : ask(instance);
    });
}
