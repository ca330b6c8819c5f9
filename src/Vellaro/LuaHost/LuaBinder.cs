namespace ZEPHEngine.Lua;

/// <summary>Names a script class and its parameters.</summary>
[Serializable]
public class LuaBinder
{
    public string? scriptPath;
    public List<LuaParam> paramValues = [];

    public LuaBinder() { }
    public LuaBinder(string scriptPath) => this.scriptPath = scriptPath;

    /// <summary>Creates a new instance, with the parameters as arguments of the script's `new`.</summary>
    public LuaTable? GetInstance() => LuaEnvManager.GetInstance() is not { } manager ? null
        : paramValues is { Count: > 0 } ? manager.RequireAndInstanceLocalTable(scriptPath, paramValues.ToArray())
        : manager.RequireAndInstanceLocalTable(scriptPath);
}
