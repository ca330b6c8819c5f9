using Orrin.Lua;
using ZEPHEngine.Lua;

namespace Vellaro.Tests.Data;

/// Lua machines that read the game's own scripts from the repository.
static class TestScripts
{
    public static readonly string Content = Find(AppContext.BaseDirectory);

    public static LuaEnv NewMachine()
    {
        var env = new LuaEnv();
        env.AddLoader(new FileScriptLoader(Path.Combine(Content, "Scripts"), ".lua").LoadScript);
        return env;
    }

    static string Find(string folder)
    {
        while (!Directory.Exists(Path.Combine(folder, "content", "Scripts")))
            folder = Path.GetDirectoryName(folder) ?? throw new DirectoryNotFoundException("content/Scripts");
        return Path.Combine(folder, "content");
    }
}
