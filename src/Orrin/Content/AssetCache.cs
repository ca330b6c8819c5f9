namespace Orrin;

/// <summary>Holds every loaded asset once. Handles keep their assets alive; after the last release an asset only lives while in
/// use.</summary>
internal static class AssetCache
{
    /// <summary>Marks a sprite that was loaded as a texture of its own.</summary>
    private const string CutOut = "#texture";
    private static readonly Dictionary<string, Slot> Slots = [];

    /// <summary>Returns the asset, loading it if necessary.</summary>
    public static object Get(string address, Type type, AssetHandle? holder)
    {
        // Atlas sprites can be named directly: "Battle.spriteatlas[coin]".
        if (address.EndsWith(']') && address.IndexOf('[') is > 0 and var bracket)
            return ((SpriteAtlas)Get(address[..bracket], typeof(SpriteAtlas), holder)).GetSprite(address[(bracket + 1)..^1])
                ?? throw new KeyNotFoundException($"the atlas has no such sprite: {address}");
        var entry = Assets.Catalog.Find(address) ?? throw new FileNotFoundException($"there is no asset '{address}'");
        var asTexture = type == typeof(Texture) && entry.Kind == AssetKind.Sprite;
        var key = asTexture ? address + CutOut : address;
        if (!Slots.TryGetValue(key, out var slot))
            Slots[key] = slot = new Slot();
        var asset = slot.Asset ?? (slot.Last != null && slot.Last.TryGetTarget(out var last) && IsUsable(last) ? last : null);
        if (asset == null)
        {
            asset = AssetReader.Read(entry, asTexture);
            slot.Last = new WeakReference<object>(asset);
        }
        if (!type.IsInstanceOfType(asset))
            throw new InvalidCastException($"it is a {asset.GetType().Name}, not a {type.Name}");
        if (holder != null)
        {
            slot.Asset = asset;
            slot.Holders++;
            holder.Hold(key);
        }
        return asset;
    }

    public static void Release(string key)
    {
        if (Slots.TryGetValue(key, out var slot) && --slot.Holders == 0)
            slot.Asset = null;
    }

    /// <summary>Updates the assets in use with new content, and forgets those that were removed.</summary>
    public static void Refresh(IReadOnlyList<string> addresses)
    {
        foreach (var address in addresses)
        {
            Slots.Remove(address + CutOut);
            if (Assets.Catalog.Find(address) is not { } entry)
                Slots.Remove(address);
            else if (Slots.TryGetValue(address, out var slot) && slot.Last?.TryGetTarget(out var asset) == true)
                Guard.Run(() => AssetReader.Refresh(asset, entry));
        }
    }

    /// <summary>Registers a template before it is complete, so that templates can refer to each other in a circle.</summary>
    public static void Put(string address, object asset)
    {
        if (!Slots.TryGetValue(address, out var slot))
            Slots[address] = slot = new Slot();
        slot.Last = new WeakReference<object>(asset);
    }

    private static bool IsUsable(object asset) => asset is not EngineObject { Exists: false } and not Texture { IsDisposed: true };

    private sealed class Slot
    {
        public object? Asset;
        public int Holders;
        public WeakReference<object>? Last;
    }
}
