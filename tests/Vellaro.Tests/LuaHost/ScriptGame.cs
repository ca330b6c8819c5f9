using Orrin.Lua;
using ZEPHEngine.Lua;
using System.Text;

namespace Vellaro.Tests.LuaHost;

/// <summary>The game's Lua environment, with modules written in the test.</summary>
internal sealed class ScriptGame : IDisposable
{
    private readonly Dictionary<string, string> _modules = new()
    {
        ["ZEPHLua/Utility/TableUtility"] = File.ReadAllText(Path.Combine(Repository.Root, "content/Scripts/ZEPHLua/Utility/TableUtility.lua")),
    };

    public ScriptGame()
    {
        LuaEnvManager.DestroyInstance();
        Assets.Use(ContentCatalog.Empty);
        Manager = LuaEnvManager.CreateInstance();
        Exposed.Add(typeof(ScriptGame).Assembly);
        Manager.Env!.AddLoader((ref string path) => _modules.TryGetValue(path, out var text) ? Encoding.UTF8.GetBytes(text) : null);
        Run("log = {} function note(...) log[#log + 1] = table.concat({ ... }, ' ') end");
    }

    public LuaEnvManager Manager { get; }

    public string this[string module] { set => _modules[module] = value; }

    public object? Run(string code) => Manager.Env!.DoString(code) is [var first, ..] ? first : null;

    /// <summary>What the scripts have logged since the last call.</summary>
    public string TakeLog() => (string)Run("local all = table.concat(log, ',') log = {} return all")!;

    public void Dispose() => LuaEnvManager.DestroyInstance();
}
