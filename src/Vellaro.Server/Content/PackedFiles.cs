using System.Text.Json;

namespace Vellaro.Server.Content;

/// <summary>Single files from the bundles that clients download whole. Content that is packed again while the server runs is read
/// anew.</summary>
internal sealed class PackedFiles(string folder)
{
    private readonly string _catalog = Path.Combine(folder, "catalog.json");
    private volatile Contents? _contents;

    private sealed record Contents(DateTime Packed, Dictionary<string, (string Bundle, long At, int Size)> Places);

    public IEnumerable<string> Addresses => Places.Keys;

    private Dictionary<string, (string Bundle, long At, int Size)> Places
    {
        get
        {
            var packed = File.GetLastWriteTimeUtc(_catalog);
            var contents = _contents;
            if (contents?.Packed != packed)
                _contents = contents = new(packed, ReadCatalog());
            return contents.Places;
        }
    }

    public byte[]? Find(string address)
    {
        if (!Places.TryGetValue(address, out var place))
            return null;
        using var bundle = File.OpenHandle(place.Bundle);
        var content = new byte[place.Size];
        return RandomAccess.Read(bundle, content, place.At) == place.Size ? content : throw new IOException($"{place.Bundle} is too short");
    }

    private Dictionary<string, (string, long, int)> ReadCatalog()
    {
        using var catalog = JsonDocument.Parse(File.ReadAllBytes(_catalog));
        var bundles = catalog.RootElement.GetProperty("Bundles").EnumerateArray().Select(bundle => Path.Combine(folder, bundle.GetProperty("File").GetString()!)).ToArray();
        return catalog.RootElement.GetProperty("Assets").EnumerateArray().ToDictionary(asset => asset.GetProperty("Address").GetString()!,
            asset => (bundles[asset.GetProperty("Bundle").GetInt32()], asset.GetProperty("At").GetInt64(), asset.GetProperty("Size").GetInt32()));
    }
}
