using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Text;
using System.Text.RegularExpressions;
using Vellaro.Tools;

namespace Vellaro.TestKit;

/// <summary>All texts in the game's scripts and native code, some of which name sounds. Constants count only where they are used.</summary>
internal static partial class NamedSounds
{
    public static HashSet<string> All()
    {
        var scripts = Assets.LoadAllAsync<TextAsset>("LuaScripts");
        scripts.WaitForCompletion();
        var names = scripts.Result!.SelectMany(s => Quoted().Matches(Encoding.UTF8.GetString(s.Bytes))).Select(m => m.Groups[1].Value).ToHashSet();
        names.UnionWith(InCode());
        return names;
    }

    private static unsafe List<string> InCode()
    {
        typeof(AudioManager).Assembly.TryGetRawMetadata(out var start, out var length);
        var (code, texts) = (new MetadataReader(start, length), new List<string>());
        for (var at = code.GetNextHandle(default(UserStringHandle)); !at.IsNil; at = code.GetNextHandle(at))
            texts.Add(code.GetUserString(at));
        return texts;
    }

    [GeneratedRegex("\"([^\"\\n]+)\"")]
    private static partial Regex Quoted();
}
