using System.Text;
using System.Text.RegularExpressions;
using Mono.Cecil;
using Mono.Cecil.Cil;
using ZEPHEngine.Lua;

namespace Vellaro.ContentPacker;

/// <summary>Native views call functions of the script beside them by name. A missing function would be skipped silently.</summary>
internal sealed partial class CallCheck
{
    private readonly List<Made> _made;
    private readonly Problems _problems;
    private readonly Dictionary<string, string> _scripts;
    private readonly ModuleDefinition _game = ModuleDefinition.ReadModule(typeof(MonoBase).Assembly.Location);
    private readonly HashSet<MethodReference> _used;
    private readonly Dictionary<string, (string Operation, string Function)[]> _calls = [];

    public CallCheck(List<Made> made, Problems problems)
    {
        (_made, _problems) = (made, problems);
        _scripts = made.Where(m => m.File.EndsWith(".lua")).ToDictionary(m => m.File, m => Comments().Replace(Encoding.UTF8.GetString(m.Bytes), ""));
        // `OnDestroyed` removes handlers whether there are any or not, so its calls do not count.
        _used = [.. _game.GetTypes().SelectMany(type => type.Methods).Where(m => m.Name != "OnDestroyed").SelectMany(Steps)
            .Select(step => step.Operand).OfType<MethodDefinition>()];
    }

    public void Run()
    {
        foreach (var template in _made.Where(m => m.Kind == AssetKind.Template))
            if (Assets.Load<SceneObject>(template.Place.Address) is { } root)
                foreach (var binder in root.GetComponentsInChildren<LuaObjectBehaviour>(true))
                    foreach (var view in binder.Object.Components.OfType<MonoBase>())
                        Check($"Scripts/{binder.GetBinder().scriptPath}.lua", view.GetType().FullName!);
    }

    private void Check(string script, string view)
    {
        for (var type = _game.GetType(view); type is { Name: not nameof(MonoBase) }; type = type.BaseType.Resolve())
            foreach (var (operation, function) in CallsOf(type))
                if (!Has(script, function))
                    _problems.Add(script, 1, $"{type.Name}.{operation} calls the function '{function}', which is not here");
    }

    /// <summary>Only for operations that the game uses. Scripts may leave out what all views have, such as `Init` and `Open`.</summary>
    private (string Operation, string Function)[] CallsOf(TypeDefinition type)
    {
        if (!_calls.TryGetValue(type.FullName, out var calls))
            _calls[type.FullName] = calls = [.. type.Methods.Where(m => !m.IsVirtual && _used.Contains(m)).SelectMany(m => CallsOf(m).Select(f => (m.Name, f)))];
        return calls;
    }

    /// <summary>`CallLua("Name", ...)`: the name is the last text pushed before the call.</summary>
    private static IEnumerable<string> CallsOf(MethodDefinition method)
    {
        var texts = new Stack<string>();
        foreach (var step in Steps(method))
            if (step.OpCode == OpCodes.Ldstr)
                texts.Push((string)step.Operand);
            else if (step.Operand is MethodReference { Name: nameof(MonoBase.CallLua) or nameof(MonoBase.CallLuaWith) } && texts.TryPop(out var name))
                yield return name;
    }

    private static IEnumerable<Instruction> Steps(MethodDefinition method) => method.HasBody ? method.Body.Instructions : [];

    /// <summary>In the script itself or in one that it extends.</summary>
    private bool Has(string script, string function) =>
        _scripts.TryGetValue(script, out var code)
        && (Regex.IsMatch(code, $@"^\s*function \w+[.:]{function}\(|\b{function}\s*=", RegexOptions.Multiline)
            || BasesOf(code).Any(module => Has($"Scripts/{module}.lua", function)));

    /// <summary>`require("Game/UI/Base/Window").extend()`, or `Window.extend()` where the module was required by that name.</summary>
    private static IEnumerable<string> BasesOf(string code) =>
        Modules().Matches(code).Select(m => m.Groups[1].Value).Where(module =>
            code.Contains($"""require("{module}").extend""") || Regex.IsMatch(code, $@"\b{module.Split('/')[^1]}\.extend"));

    [GeneratedRegex("--[^\n]*")]
    private static partial Regex Comments();

    [GeneratedRegex(@"require\(""([\w/]+)""\)")]
    private static partial Regex Modules();
}
