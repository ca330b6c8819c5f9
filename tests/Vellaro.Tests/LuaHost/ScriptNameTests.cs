using System.Text.RegularExpressions;

namespace Vellaro.Tests.LuaHost;

public partial class ScriptNameTests
{
    /// <summary>Everything that scripts name below `CS` must exist, long before a player reaches that line.</summary>
    [Fact]
    public void Scripts_name_only_what_exists()
    {
        // Not the source files: they may have changed since the build.
        TestContent.Open();
        var scripts = Assets.Locate("LuaScripts").ToDictionary(place => place.Path, place => Assets.Load<TextAsset>(place.Address)!.Text);
        Assert.NotEmpty(scripts);
        using var game = new ScriptGame();
        game.Run("""
            function exists(read)
                local ok, found = pcall(read)
                if not ok then
                    return (found:find('no type or namespace') or found:find('no static member')) and 'missing' or 'value'
                end
                return type(found) == 'table' and 'type' or 'value'
            end
            """);
        var wrong = new List<string>();
        foreach (var (path, script) in scripts)
        {
            var text = Comments().Replace(script, "");
            var shortcuts = ShortcutsOf(text);
            foreach (var name in Names().Matches(text).Select(m => m.Value)
                         .Concat(shortcuts.SelectMany(s => Regex.Matches(text, $@"(?<![\w.:]){s.Key}((\.\w+)+)").Select(m => s.Value + m.Groups[1].Value)))
                         .Distinct())
                if (!Exists(game, name))
                    wrong.Add($"{path}: {name}");
            foreach (Match m in Replacements().Matches(text))
                if (game.Run($"return select(2, pcall(original, {Full(m.Groups[1].Value, shortcuts)}, {m.Groups[2].Value}))") is string message)
                    wrong.Add($"{path}: {message}");
        }
        Assert.True(wrong.Count == 0, string.Join("\n", wrong));
    }

    /// <summary>`local Match3 = CS.Vellaro.Match3` and `local A, B = Match3.A, Match3.B`</summary>
    private static Dictionary<string, string> ShortcutsOf(string text)
    {
        var shortcuts = new Dictionary<string, string>();
        foreach (Match m in Shortcuts().Matches(text))
            foreach (var (name, path) in m.Groups[1].Value.Split(", ").Zip(m.Groups[2].Value.Split(", ")))
                if (Full(path, shortcuts) is var full && full.StartsWith("CS.", StringComparison.Ordinal))
                    shortcuts[name] = full;
        return shortcuts;
    }

    private static string Full(string name, Dictionary<string, string> shortcuts)
    {
        var first = name.Split('.')[0];
        return shortcuts.TryGetValue(first, out var path) ? path + name[first.Length..] : name;
    }

    /// <summary>Checks types and static members; whatever follows a value is ignored.</summary>
    private static bool Exists(ScriptGame game, string name)
    {
        var parts = name.Split('.');
        for (var i = 2; i <= parts.Length; i++)
        {
            var path = string.Join('.', parts[..i]);
            switch (game.Run($"return exists(function() return {path} end)"))
            {
                case "missing":
                    return false;
                case "value":
                    return true;
            }
        }
        return true;
    }

    [GeneratedRegex(@"--[^\n]*")]
    private static partial Regex Comments();

    [GeneratedRegex(@"(?<![\w.])CS(\.\w+)+")]
    private static partial Regex Names();

    [GeneratedRegex(@"^local ([\w, ]+) = ([\w., ]+?)\s*$", RegexOptions.Multiline)]
    private static partial Regex Shortcuts();

    [GeneratedRegex(@"\bhotfix\(\s*([\w.]+)\s*,\s*(""[^""]+""|'[^']+')")]
    private static partial Regex Replacements();
}
