using System.Reflection;
using Vellaro.Match3.Presenters;
using Vellaro.Tests.Data;
using ZEPHEngine.Lua;

namespace Vellaro.Tests.Battle;

/// <summary>Screens whose operations are implemented by a script, which answers with the name of its own function.</summary>
public sealed class ScriptedScreenTests : IDisposable
{
    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly;

    public ScriptedScreenTests() => TestScripts.Start().Env!.DoString("""
        require("Game/ScriptManagers")
        heard = {}
        package.loaded.Recorder = { new = function()
            return setmetatable({}, { __index = function(_, name)
                return name:find("^%u") and function() heard[#heard + 1] = name end or nil
            end })
        end }
        """);

    public void Dispose() => LuaEnvManager.DestroyInstance();

    [Theory]
    [InlineData(typeof(UISoloPresenter), 65)]
    [InlineData(typeof(UIRumblePresenter), 66)]
    public void Each_operation_calls_the_scripts_function_of_the_same_name(Type type, int count)
    {
        var screen = new SceneObject("HUD", ui: true);
        screen.SetActive(false);
        var script = screen.AddComponent<LuaObjectBehaviour>();
        var binder = (LuaBinder)typeof(LuaBinderBehaviour).GetField("m_Binder", BindingFlags.Instance | BindingFlags.NonPublic)!.GetValue(script)!;
        binder.scriptPath = "Recorder";
        var presenter = screen.AddComponent(type);
        var operations = type.GetMethods(Own).Concat(typeof(ScriptedBattlePresenter).GetMethods(Own))
            .Where(m => m.GetBaseDefinition().DeclaringType != m.DeclaringType).DistinctBy(m => m.Name).ToArray();
        var lua = LuaEnvManager.GetInstance()!.Env!;
        foreach (var operation in operations)
        {
            lua.DoString("heard = {}");
            operation.Invoke(presenter, [.. operation.GetParameters().Select(p => p.ParameterType.IsValueType ? Activator.CreateInstance(p.ParameterType) : null)]);
            Assert.Equal(operation.Name.Replace("get_", "Get"), lua.DoString("return heard[#heard]")[0]);
        }
        Assert.Equal(count, operations.Length);
        EngineObject.DestroyNow(screen);
    }
}
