using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text;
using System.Text.RegularExpressions;

namespace Vellaro.ContentPacker;

/// Scripts use the program's types and managers by name. A missing member would only fail once a player reaches that line.
internal sealed partial class MemberCheck(List<Made> made, Problems problems)
{
    private const BindingFlags Any = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;
    private const string Root = "CS", Single = ".Instance";

    private static readonly Assembly[] _program = [typeof(MonoBase).Assembly, typeof(SceneObject).Assembly];

    /// Extension methods, which scripts call like the type's own.
    private static readonly HashSet<string> _extensions =
        [.. _program.SelectMany(a => a.GetTypes()).SelectMany(t => t.GetMethods(Any)).Where(m => m.IsDefined(typeof(ExtensionAttribute))).Select(m => m.Name)];

    private readonly Dictionary<Type, HashSet<string>> _members = [];

    public void Run()
    {
        foreach (var script in made.Where(m => m.File.EndsWith(".lua")))
            Check(script.File, Comments().Replace(Encoding.UTF8.GetString(script.Bytes), ""));
    }

    private void Check(string file, string code)
    {
        foreach (var (name, path) in Names(code))
            if (TypeOf(path) is { } type)
                foreach (Match use in Regex.Matches(code, $@"(?<![\w.:""]){name}[.:](\w+)"))
                    if (!MembersOf(type).Contains(Handlers().Replace(use.Groups[1].Value, "")))
                        problems.Add(file, code.AsSpan(0, use.Index).Count('\n') + 1, $"{type.Name} has no {use.Groups[1].Value}");
    }

    /// `local Match3, Orrin = CS.Vellaro.Match3, CS.Orrin` and names derived from them.
    private static Dictionary<string, string> Names(string code)
    {
        var names = new Dictionary<string, string> { [Root] = "" };
        foreach (Match line in Heads().Matches(code))
            foreach (var (name, value) in line.Groups[1].Value.Split(", ").Zip(line.Groups[2].Value.Split(", ")))
                if (names.TryGetValue(value.Split('.')[0], out var start))
                    names[name] = (start + value[value.Split('.')[0].Length..]).TrimStart('.');
        names.Remove(Root);
        return names;
    }

    private static Type? TypeOf(string path)
    {
        var name = path.EndsWith(Single) ? path[..^Single.Length] : path;
        return _program.Select(a => a.GetType(name)).FirstOrDefault(t => t != null);
    }

    private HashSet<string> MembersOf(Type type)
    {
        if (!_members.TryGetValue(type, out var names))
        {
            _members[type] = names = [.. _extensions];
            for (var at = type; at != null; at = at.BaseType)
                names.UnionWith(at.GetMembers(Any).Select(m => m.Name));
        }
        return names;
    }

    /// How scripts subscribe to an event or a slot, and unsubscribe.
    [GeneratedRegex("^(add|remove)_")]
    private static partial Regex Handlers();

    [GeneratedRegex("--[^\n]*")]
    private static partial Regex Comments();

    [GeneratedRegex(@"^local ([\w, ]+) = ([\w., ]+)$", RegexOptions.Multiline)]
    private static partial Regex Heads();
}
