using System.Diagnostics;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Vellaro.Tests.LuaHost;

public class WovenTests
{
    /// <summary>The weaver rewrites every method after the compiler; the runtime must accept each.</summary>
    [Fact]
    public void The_runtime_accepts_every_rewritten_method()
    {
        const BindingFlags all = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        var broken = new List<string>();
        foreach (var type in typeof(ZEPHEngine.Launcher).Assembly.GetTypes().Where(t => !t.ContainsGenericParameters))
            foreach (var method in type.GetMethods(all).Concat<MethodBase>(type.GetConstructors(all)))
                try
                {
                    if (!method.IsAbstract && !method.ContainsGenericParameters && method.GetMethodBody() != null)
                        RuntimeHelpers.PrepareMethod(method.MethodHandle);
                }
                catch (Exception e)
                {
                    broken.Add($"{type}.{method.Name}: {e.Message}");
                }
        Assert.Empty(broken);
    }

    /// <summary>The build's check of the names that scripts rely on.</summary>
    [Fact]
    public void Names_that_scripts_rely_on_are_missed()
    {
        var (tools, engine, list) = (Path.Combine(Repository.Root, "tools/HotfixWeaver/bin"), typeof(SceneObject).Assembly.Location, Path.GetTempFileName());
        var weaver = Path.Combine(tools, new DirectoryInfo(AppContext.BaseDirectory).Parent!.Name, "net10.0/HotfixWeaver.dll");
        File.WriteAllText(list, """
            # Some comment.
            Vellaro.Match3.Datas.PerksType
              Hammer:201 Shuffle:9 Broom:1
            Vellaro.Nothing
            Vellaro.PopupWindow
              Close() Init(int) Init(int,bool) Init(string) WinType WinType= _hideMainUI=
            """);
        File.WriteAllText(list + ".references", engine);
        using var check = Process.Start(new ProcessStartInfo("dotnet", [weaver, typeof(PopupWindow).Assembly.Location, engine, list + ".references", list]) { RedirectStandardError = true })!;
        var said = check.StandardError.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(line => line.Split("SCRIPTS: ")[^1].Split(". ")[0]);
        Assert.Equal(
        [
            "Vellaro.Match3.Datas.PerksType.Shuffle:9 has become Shuffle:202", "Vellaro.Match3.Datas.PerksType.Broom is gone", "Vellaro.Nothing is gone",
            "Vellaro.PopupWindow.Init(string) has become Init(int,?bool) or Init(PopupWindowType,?bool) or Init(bool) or Init(object,bool) or Init()",
            "Vellaro.PopupWindow.WinType= has become WinType",
        ], said);
        File.Delete(list);
        File.Delete(list + ".references");
    }
}
