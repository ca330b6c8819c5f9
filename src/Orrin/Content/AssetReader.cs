using System.Globalization;
using System.Numerics;
using System.Text;
using SkiaSharp;

namespace Orrin;

/// <summary>Creates assets from their packed bytes.</summary>
internal static class AssetReader
{
    public static object Read(AssetEntry entry, bool asTexture) => entry.Kind switch
    {
        AssetKind.Template => ReadTemplate(entry),
        AssetKind.Sprite when asTexture => CutOut(ReadSprite(entry)),
        AssetKind.Sprite => ReadSprite(entry),
        AssetKind.Atlas => ReadAtlas(entry),
        AssetKind.Page => ReadPage(entry),
        AssetKind.Sound => new AudioClip(entry.Name, () => Bundles.Read(Assets.Catalog.Find(entry.Address) ?? entry)),
        AssetKind.Material => MaterialReader.Read(TemplateReader.Parse(Bundles.Read(entry))),
        AssetKind.Clips => ClipSet.Parse(Text(entry), entry.Address),
        AssetKind.Data => ReadData(entry),
        AssetKind.Text => new TextAsset(entry.Name, Bundles.Read(entry)),
        _ => throw new NotSupportedException($"a {entry.Kind} is not loaded this way"),
    };

    /// <summary>Updates an existing asset with the current content.</summary>
    public static void Refresh(object asset, AssetEntry entry)
    {
        switch (asset)
        {
            case TextAsset text:
                text.Replace(Bundles.Read(entry));
                break;
            case Texture texture when entry.Kind == AssetKind.Page:
                var (width, height) = PageSize(entry);
                texture.Replace(width, height, () => Bundles.Read(Assets.Catalog.Find(entry.Address) ?? entry));
                break;
            case Sprite sprite:
                sprite.Replace(ReadSprite(entry));
                break;
            case SpriteAtlas atlas:
                atlas.Replace(ReadAtlas(entry));
                break;
            case SceneObject template when template.Exists:
                TemplateRefresh.Run(template, entry);
                break;
            case ClipSet clips:
                clips.Replace(ClipSet.Parse(Text(entry), entry.Address));
                break;
            case DataAsset data:
                TemplateReader.Fill(data, TemplateReader.Parse(Bundles.Read(entry)).Root!, entry.Address);
                break;
        }
    }

    private static string Text(AssetEntry entry) => Encoding.UTF8.GetString(Bundles.Read(entry));

    private static SceneObject ReadTemplate(AssetEntry entry)
    {
        var scene = new Scene(entry.Address) { IsAsleep = true };
        return TemplateReader.Read(TemplateReader.Parse(Bundles.Read(entry)), entry.Address, scene)
            ?? throw new FormatException("the template is empty");
    }

    /// <summary>"page x y width height pivotX pivotY pixelsPerUnit left bottom right top"</summary>
    private static Sprite ReadSprite(AssetEntry entry)
    {
        var parts = Text(entry).Split(' ');
        var n = new float[parts.Length - 1];
        for (var i = 0; i < n.Length; i++)
            n[i] = float.Parse(parts[i + 1], CultureInfo.InvariantCulture);
        var page = (Texture)AssetCache.Get(parts[0], typeof(Texture), null);
        return new Sprite(page, new RectF(n[0], n[1], n[2], n[3]), new Vector2(n[4], n[5]), n[6], entry.Name,
            new Borders(n[7], n[8], n[9], n[10]));
    }

    private static SpriteAtlas ReadAtlas(AssetEntry entry) => new(entry.Name,
        [.. Text(entry).Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(a => (Sprite)AssetCache.Get(a, typeof(Sprite), null))]);

    private static Texture ReadPage(AssetEntry entry)
    {
        var (width, height) = PageSize(entry);
        var texture = new Texture(width, height, entry.Address, () => Bundles.Read(Assets.Catalog.Find(entry.Address) ?? entry));
        if (Assets.SpreadsLoads)
            texture.Prepare();
        return texture;
    }

    private static (int Width, int Height) PageSize(AssetEntry entry) =>
        Texture.SizeOf(Bundles.ReadHead(entry)) ?? throw new FormatException("not a picture");

    /// <summary>Turns a sprite's area of its page into a texture of its own.</summary>
    private static Texture CutOut(Sprite sprite)
    {
        var (page, r) = (sprite.Texture, sprite.Pixels);
        if (r.Width == page.Width && r.Height == page.Height)
            return page;
        return new Texture((int)r.Width, (int)r.Height, sprite.Name, () =>
        {
            using var whole = SKBitmap.Decode(Bundles.Read(Assets.Catalog.Find(page.Name) ?? throw new FileNotFoundException(page.Name)));
            using var part = new SKBitmap();
            whole.ExtractSubset(part, SKRectI.Create((int)r.X, (int)r.Y, (int)r.Width, (int)r.Height));
            return part.Encode(SKEncodedImageFormat.Png, 100).ToArray();
        });
    }

    private static DataAsset ReadData(AssetEntry entry)
    {
        var root = TemplateReader.Parse(Bundles.Read(entry)).Root!;
        var type = TypeNames.Find(root.Name.LocalName, typeof(DataAsset)) ?? throw new FormatException($"no settings type {root.Name}");
        var data = (DataAsset)Activator.CreateInstance(type)!;
        data.Name = entry.Name;
        TemplateReader.Fill(data, root, entry.Address);
        return data;
    }
}
