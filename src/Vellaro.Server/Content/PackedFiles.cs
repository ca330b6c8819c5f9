using System.Text.Json;

namespace Vellaro.Server.Content;

/// Single files from the bundles that clients download whole.
internal sealed class PackedFiles(string folder)
{
    private readonly Lazy<Dictionary<string, (string Bundle, long At, int Size)>> _places = new(() => ReadCatalog(folder));

    public IEnumerable<string> Addresses => _places.Value.Keys;

    public byte[]? Find(string address)
    {
        if (!_places.Value.TryGetValue(address, out var place))
            return null;
        using var bundle = File.OpenHandle(place.Bundle);
        var content = new byte[place.Size];
        return RandomAccess.Read(bundle, content, place.At) == place.Size ? content : throw new IOException($"{place.Bundle} is too short");
    }

    private static Dictionary<string, (string, long, int)> ReadCatalog(string folder)
    {
        using var catalog = JsonDocument.Parse(File.ReadAllBytes(Path.Combine(folder, "catalog.json")));
        var bundles = catalog.RootElement.GetProperty("Bundles").EnumerateArray().Select(bundle => Path.Combine(folder, bundle.GetProperty("File").GetString()!)).ToArray();
        return catalog.RootElement.GetProperty("Assets").EnumerateArray().ToDictionary(asset => asset.GetProperty("Address").GetString()!,
            asset => (bundles[asset.GetProperty("Bundle").GetInt32()], asset.GetProperty("At").GetInt64(), asset.GetProperty("Size").GetInt32()));
    }
}
