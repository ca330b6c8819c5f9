using System.Reflection;
using System.Runtime.CompilerServices;

namespace Vellaro.Tests.LuaHost;

public class WovenTests
{
    /// The weaver rewrites every method after the compiler; the runtime must accept each.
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
}
