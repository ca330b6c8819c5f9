using Microsoft.Win32.SafeHandles;

namespace Orrin;

/// Reads assets' bytes out of the bundle files.
internal static class Bundles
{
    private static SafeFileHandle?[] _files = [];
    private static BundleFile[] _bundles = [];
    private static IReadOnlyList<string> _folders = [];

    public static void Use(ContentCatalog catalog, IReadOnlyList<string> folders)
    {
        foreach (var file in _files)
            file?.Dispose();
        _files = new SafeFileHandle?[catalog.Bundles.Length];
        _bundles = catalog.Bundles;
        _folders = folders;
    }

    public static byte[] Read(AssetEntry entry)
    {
        var bytes = new byte[entry.Size];
        var read = RandomAccess.Read(Open(entry.Bundle), bytes, entry.At);
        return read == bytes.Length ? bytes : throw new EndOfStreamException($"{_bundles[entry.Bundle].File} is cut short");
    }

    private static SafeFileHandle Open(int bundle)
    {
        lock (_folders)
        {
            if (_files[bundle] is { } open)
                return open;
            var name = _bundles[bundle].File;
            var folder = _folders.FirstOrDefault(f => File.Exists(Path.Combine(f, name)))
                ?? throw new FileNotFoundException($"the bundle {name} is not there");
            return _files[bundle] = File.OpenHandle(Path.Combine(folder, name));
        }
    }
}
