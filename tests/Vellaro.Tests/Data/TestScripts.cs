using Orrin.Lua;
using ZEPHEngine.Lua;

namespace Vellaro.Tests.Data;

/// Lua environments that load the game's own scripts from the repository.
internal static class TestScripts
{
    public static readonly string Content = Find(AppContext.BaseDirectory);

    public static LuaEnv NewMachine()
    {
        var env = new LuaEnv();
        Read(env);
        return env;
    }

    /// The game's single Lua environment, as native code finds it.
    public static LuaEnvManager Start()
    {
        LuaEnvManager.DestroyInstance();
        var lua = LuaEnvManager.CreateInstance();
        Read(lua.Env!);
        return lua;
    }

    private static void Read(LuaEnv env) => env.AddLoader(new FileScriptLoader(Path.Combine(Content, "Scripts"), ".lua").LoadScript);

    private static string Find(string folder)
    {
        while (!Directory.Exists(Path.Combine(folder, "content", "Scripts")))
            folder = Path.GetDirectoryName(folder) ?? throw new DirectoryNotFoundException("content/Scripts");
        return Path.Combine(folder, "content");
    }
}
