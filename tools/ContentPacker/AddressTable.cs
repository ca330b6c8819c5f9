using System.Text.RegularExpressions;

namespace Vellaro.ContentPacker;

/// <summary>Where a source file is found while the game runs. Pictures with equal `Pages` share textures only with each other;
/// `PageSize` is the largest width and height of these textures.</summary>
internal sealed record Place(string Address, string[] Labels, string Bundle, string Path, string[] Atlases, string Pages = "", int PageSize = PagePacker.MaxSize);

/// <summary>The table "addresses.txt": a pattern of files, their address, their labels, and options. "*" stands for part of a name,
/// "**" for folders too; both are copied into the address in order. The first matching line applies; files without a match
/// keep their own path.</summary>
internal sealed class AddressTable
{
    private readonly List<(Regex Files, string Address, string[] Labels, Dictionary<string, string> Options)> _rows = [];

    public AddressTable(string text)
    {
        foreach (var line in text.Split('\n').Select(l => l.Trim()).Where(l => l != "" && l[0] != '#'))
        {
            var columns = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            var pattern = "^" + Regex.Escape(columns[0]).Replace(@"\*\*", "(.*)").Replace(@"\*", "([^/]*)") + "$";
            _rows.Add((new Regex(pattern), columns[1], [.. columns[2..].Where(c => !c.Contains('='))],
                columns[2..].Where(c => c.Contains('=')).ToDictionary(c => c[..c.IndexOf('=')], c => c[(c.IndexOf('=') + 1)..])));
        }
    }

    public Place Find(string file)
    {
        foreach (var (files, address, labels, options) in _rows)
            if (files.Match(file) is { Success: true } match)
                return new Place(Fill(address, match), [.. labels.Select(l => Fill(l, match))],
                    options.GetValueOrDefault("bundle", Top(file)),
                    options.TryGetValue("path", out var path) ? Fill(path, match) : file,
                    Fill(options.GetValueOrDefault("atlas", ""), match).Split(',', StringSplitOptions.RemoveEmptyEntries),
                    Fill(options.GetValueOrDefault("pages", ""), match),
                    options.TryGetValue("size", out var size) ? int.Parse(size) : PagePacker.MaxSize);
        return new Place(file[..^Path.GetExtension(file).Length] + ExtensionOf(file), [], Top(file), file, []);
    }

    private static string? ExtensionOf(string file) => Path.GetExtension(file) switch
    {
        ".svg" => ".png",
        ".sound" => ".wav",
        "" => null,
        var other => other,
    };

    private static string Top(string file) => file.IndexOf('/') is > 0 and var slash ? file[..slash].ToLowerInvariant() : "root";

    private static string Fill(string text, Match match)
    {
        var group = 1;
        return Regex.Replace(text, @"\*\*?", _ => match.Groups[group++].Value);
    }
}
