/*
 * Holds a list of sprites with an index by name, and can take over another atlas's content in
 * place.
 */
namespace Orrin;

/// <summary>Sprites by name.</summary>
public sealed class SpriteAtlas(string name, IReadOnlyList<Sprite> sprites)
{
    private Dictionary<string, Sprite> _byName = ByName(sprites);

    public string Name { get; } = name;
    public IReadOnlyList<Sprite> Sprites { get; private set; } = sprites;

    /// <summary>Null for an unknown name.</summary>
    public Sprite? GetSprite(string name) => _byName.GetValueOrDefault(name);

    /// <summary>
    /// List and index change together, and whoever holds this atlas sees the new sprites. The name
    /// stays.
    /// </summary>
    internal void Replace(SpriteAtlas other) => (Sprites, _byName) = (other.Sprites, other._byName);

    private static Dictionary<string, Sprite> ByName(IReadOnlyList<Sprite> sprites)
    {
        var byName = new Dictionary<string, Sprite>();
        // The first of several sprites with the same name wins.
        foreach (var sprite in sprites)
            byName.TryAdd(sprite.Name, sprite);
        return byName;
    }
}
