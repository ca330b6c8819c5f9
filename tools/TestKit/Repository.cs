using Orrin.Lua;
using ZEPHEngine.Lua;

namespace Vellaro.TestKit;

/// <summary>The folder of sources that this program was built from.</summary>
internal static class Repository
{
    public static string Root { get; } = Find();

    /// <summary>The game's scripts as they stand there, without its packed content.</summary>
    public static void AddScripts(LuaEnv env) => env.AddLoader(new FileScriptLoader(Path.Combine(Root, "content", "Scripts"), ".lua").LoadScript);

    private static string Find()
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at != null; at = at.Parent)
            if (File.Exists(Path.Combine(at.FullName, "Vellaro.slnx")))
                return at.FullName;
        throw new DirectoryNotFoundException("the program must lie below the folder of Vellaro.slnx");
    }
}
