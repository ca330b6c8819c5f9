namespace Vellaro.Match3;

/// <summary>How kinds of pieces find and layer the parts of their objects.</summary>
public partial class ItemView
{
    protected static T? Part<T>(Transform? root, string path) where T : class => root?.Find(path)?.Object.GetComponent<T>();

    protected static Transform? FirstChild(Transform? of) => of is { ChildCount: > 0 } ? of.GetChild(0) : null;

    /// <summary>For pieces whose sprite isn't in the usual place.</summary>
    protected void Bind(Transform root, string? sprite)
    {
        transform = root;
        SpriteImage = (sprite == null ? FirstChild(root) : root.Find(sprite))?.Object.GetComponent<SpriteRenderer>();
    }

    /// <summary>Keeps each part's distance from the piece's own order. Missing parts are skipped.</summary>
    protected static void OrderParts(int order, params ReadOnlySpan<(Renderer? Part, int Above)> parts)
    {
        foreach (var (part, above) in parts)
            if (part.Alive())
                part.SortingOrder = order + above;
    }
}
