using Orrin.Lua;
using ZEPHEngine.Lua;

namespace Vellaro.Tests.Data;

/// <summary>Lua environments that load the game's own scripts from the repository.</summary>
internal static class TestScripts
{
    public static LuaEnv NewMachine()
    {
        var env = new LuaEnv();
        Repository.AddScripts(env);
        return env;
    }

    /// <summary>The game's single Lua environment, as native code finds it.</summary>
    public static LuaEnvManager Start()
    {
        LuaEnvManager.DestroyInstance();
        var lua = LuaEnvManager.CreateInstance();
        Repository.AddScripts(lua.Env!);
        return lua;
    }
}
