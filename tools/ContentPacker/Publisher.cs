namespace Vellaro.ContentPacker;

/// <summary>Writes bundles named after their content, then the catalog, so that a running game never sees half of a change.</summary>
internal static class Publisher
{
    public static ContentCatalog Build(List<Made> made, out Dictionary<string, byte[]> bundles)
    {
        bundles = [];
        var files = new List<BundleFile>();
        var entries = new List<AssetEntry>();
        foreach (var group in made.GroupBy(m => m.Place.Bundle).OrderBy(g => g.Key, StringComparer.Ordinal))
        {
            var bytes = new MemoryStream();
            // What several addresses share, such as a logo that is the same in all languages, is stored once.
            var stored = new Dictionary<string, long>();
            foreach (var m in group.OrderBy(m => m.Place.Address, StringComparer.Ordinal))
            {
                var own = Cache.HashOf(m.Bytes);
                if (stored.TryAdd(own, bytes.Length))
                    bytes.Write(m.Bytes);
                entries.Add(new AssetEntry(m.Place.Address, m.Place.Path, m.Kind, m.Place.Labels, files.Count, stored[own], m.Bytes.Length, own));
            }
            var all = bytes.ToArray();
            var hash = Cache.HashOf(all);
            files.Add(new BundleFile($"{group.Key}-{hash[..12]}.bundle", hash, all.Length));
            bundles[files[^1].File] = all;
        }
        return new ContentCatalog([.. files], [.. entries.OrderBy(e => e.Address, StringComparer.Ordinal)]);
    }

    /// <summary>False when a packed file is missing or has been damaged.</summary>
    public static bool IsWhole(string folder) => Path.Combine(folder, ContentCatalog.FileName) is var catalog && File.Exists(catalog)
        && ContentCatalog.Load(catalog).Bundles.All(b => b.Matches(Path.Combine(folder, b.File)));

    public static void Write(string folder, ContentCatalog catalog, Dictionary<string, byte[]> bundles)
    {
        Directory.CreateDirectory(folder);
        var path = Path.Combine(folder, ContentCatalog.FileName);
        var text = catalog.ToText();
        var hashPath = Path.Combine(folder, "catalog.hash");
        var hash = ContentCatalog.HashOf(text);
        if (File.Exists(hashPath) && File.ReadAllText(hashPath) == hash
            && catalog.Bundles.All(b => b.Matches(Path.Combine(folder, b.File))))
            return;
        // A running game may still open bundles that it knows from the previous catalog.
        var kept = bundles.Keys.ToHashSet();
        if (File.Exists(path))
            kept.UnionWith(ContentCatalog.Load(path).Bundles.Select(b => b.File));
        // A release must not contain the developers' tools, in case its folder is copied.
        if (!catalog.Bundles.Any(b => IsForDevelopers(b.File)))
            kept.RemoveWhere(IsForDevelopers);
        // Files that have been damaged are written again.
        foreach (var bundle in catalog.Bundles)
            if (!bundle.Matches(Path.Combine(folder, bundle.File)))
                Replace(Path.Combine(folder, bundle.File), bundles[bundle.File]);
        Replace(path, System.Text.Encoding.UTF8.GetBytes(text));
        Replace(hashPath, System.Text.Encoding.UTF8.GetBytes(hash));
        foreach (var old in Directory.EnumerateFiles(folder, "*.bundle").Where(f => !kept.Contains(Path.GetFileName(f))))
            File.Delete(old);
    }

    private static bool IsForDevelopers(string bundle) => bundle.StartsWith("debugtools-", StringComparison.Ordinal);

    private static void Replace(string path, byte[] bytes)
    {
        File.WriteAllBytes(path + ".new", bytes);
        File.Move(path + ".new", path, true);
    }
}
