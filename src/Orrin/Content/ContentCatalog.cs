using System.Security.Cryptography;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Orrin;

public enum AssetKind
{
    Text,
    Template,
    Scene,
    Sprite,
    Atlas,
    Page,
    Sound,
    Material,
    Clips,
    Data,
}

/// <summary>One asset: its address, the project path it was made from, and where its bytes are stored.</summary>
public sealed record AssetEntry(string Address, string Path, AssetKind Kind, string[] Labels, int Bundle, long At, int Size, string Hash)
{
    /// <summary>The address without folders and extension.</summary>
    [JsonIgnore]
    public string Name => System.IO.Path.GetFileNameWithoutExtension(Address);

    /// <summary>The bundle that the index `Bundle` refers to.</summary>
    internal BundleFile? File { get; set; }
}

/// <summary>A file that holds the bytes of many assets.</summary>
public sealed record BundleFile(string File, string Hash, long Size)
{
    public bool Matches(string path)
    {
        if (!System.IO.File.Exists(path) || new FileInfo(path).Length != Size)
            return false;
        using var stream = System.IO.File.OpenRead(path);
        return HashOf(SHA256.HashData(stream)) == Hash;
    }

    public bool Matches(byte[] bytes) => bytes.Length == Size && HashOf(SHA256.HashData(bytes)) == Hash;

    public static string HashOf(byte[] sha) => Convert.ToHexStringLower(sha.AsSpan(0, 16));
}

/// <summary>Lists all content. Written next to its bundles as "catalog.json", with its hash in "catalog.hash".</summary>
[Lua.HiddenFromScripts]
public sealed class ContentCatalog
{
    public const string FileName = "catalog.json";
    private static readonly Lazy<JsonSerializerOptions> Json = new(() => new() { Converters = { new JsonStringEnumConverter() } });
    public static readonly ContentCatalog Empty = new([], []);
    private readonly Dictionary<string, AssetEntry> _byAddress = new(StringComparer.Ordinal);
    private readonly Dictionary<string, List<AssetEntry>> _byLabel = new(StringComparer.Ordinal);

    public ContentCatalog(BundleFile[] bundles, AssetEntry[] assets)
    {
        Bundles = bundles;
        Assets = assets;
        foreach (var entry in assets)
        {
            entry.File = entry.Bundle >= 0 && entry.Bundle < bundles.Length ? bundles[entry.Bundle]
                : throw new FormatException($"{entry.Address} lies in a bundle that is not listed");
            if (entry.At < 0 || entry.Size < 0 || entry.At > entry.File.Size - entry.Size)
                throw new FormatException($"{entry.Address} lies outside its bundle");
            _byAddress.TryAdd(entry.Address, entry);
            foreach (var label in entry.Labels)
            {
                if (!_byLabel.TryGetValue(label, out var list))
                    _byLabel[label] = list = [];
                list.Add(entry);
            }
        }
    }

    public BundleFile[] Bundles { get; }

    /// <summary>Sorted by address.</summary>
    public AssetEntry[] Assets { get; }

    public AssetEntry? Find(string address) => _byAddress.GetValueOrDefault(address);
    public IReadOnlyList<AssetEntry> WithLabel(string label) => _byLabel.TryGetValue(label, out var list) ? list : [];

    /// <summary>Addresses and labels.</summary>
    [JsonIgnore]
    public IEnumerable<string> Keys => _byAddress.Keys.Concat(_byLabel.Keys);

    /// <summary>Addresses whose content is different in the other catalog, or missing there.</summary>
    public List<string> ChangesTo(ContentCatalog other) =>
        [.. Assets.Where(e => other.Find(e.Address)?.Hash != e.Hash).Select(e => e.Address)];

    /// <summary>Parsed by hand for speed, as the program's start waits for it.</summary>
    public static ContentCatalog Parse(string text)
    {
        using var json = JsonDocument.Parse(text);
        var bundles = json.RootElement.GetProperty("Bundles").EnumerateArray()
            .Select(b => new BundleFile(Text(b, "File"), Text(b, "Hash"), b.GetProperty("Size").GetInt64())).ToArray();
        foreach (var bundle in bundles)
            if (bundle.File != System.IO.Path.GetFileName(bundle.File) || bundle.File.StartsWith('.'))
                throw new FormatException($"'{bundle.File}' is no plain file name");
        return new ContentCatalog(bundles, [.. json.RootElement.GetProperty("Assets").EnumerateArray().Select(Entry)]);
    }

    private static AssetEntry Entry(JsonElement e) => new(Text(e, "Address"), Text(e, "Path"), Enum.Parse<AssetKind>(Text(e, "Kind")),
        [.. e.GetProperty("Labels").EnumerateArray().Select(l => l.GetString()!)], e.GetProperty("Bundle").GetInt32(),
        e.GetProperty("At").GetInt64(), e.GetProperty("Size").GetInt32(), Text(e, "Hash"));

    private static string Text(JsonElement e, string name) => e.GetProperty(name).GetString() ?? "";

    public static ContentCatalog Load(string path) => Parse(File.ReadAllText(path));

    public string ToText() => JsonSerializer.Serialize(this, Json.Value);

    /// <summary>The hash of the catalog's text, as stored in "catalog.hash".</summary>
    public static string HashOf(string text) => BundleFile.HashOf(SHA256.HashData(System.Text.Encoding.UTF8.GetBytes(text)));
}
