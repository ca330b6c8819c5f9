using System.Numerics;

namespace Orrin;

/// Draws the finished step: what the cameras see, to the window or to textures. Without a device nothing is drawn, and
/// everything else runs as usual.
public static class Graphics
{
    private static readonly Painter Painter = new();
    private static readonly Action Flush = FlushQuads;

    internal static IDrawDevice? Device { get; set; }

    /// Whether anything is drawn at all.
    public static bool IsOn => Device != null;

    /// Starts decoding the pictures of the object and everything below it. Otherwise the first draw has to wait for them.
    public static void Prepare(SceneObject root)
    {
        foreach (var texture in TexturesOf(root))
            texture.Prepare();
    }

    /// The same for something that players may open next, but may also leave closed.
    public static void Anticipate(SceneObject root)
    {
        foreach (var texture in TexturesOf(root))
            texture.Anticipate();
    }

    private static IEnumerable<Texture> TexturesOf(SceneObject root) => !IsOn ? []
        : root.GetComponentsInChildren<SpriteRenderer>(true).Select(renderer => renderer.Sprite)
            .Concat(root.GetComponentsInChildren<Image>(true).Select(image => image.Sprite))
            .OfType<Sprite>().Select(sprite => sprite.Texture).Distinct();

    /// Uploads all prepared textures to the device. This can take a while, so call it when nobody is watching.
    public static void FinishPreparing()
    {
        while (Device != null && Texture.TakePrepared(true) is { } texture)
            Device.Keep(texture);
    }

    /// Draws all cameras, the main one last.
    internal static void Draw()
    {
        Build();
        Finish();
    }

    /// Does all the work up to the point where the batches are ready for the device.
    internal static void Build()
    {
        if (Device == null)
            return;
        foreach (var camera in Camera.All)
            if (camera.Target is { IsDisposed: false } target)
                DrawInto(target, camera);
        var background = Camera.Main.OrNone()?.Background ?? Color.Black;
        Paint(null, Screen.Width, Screen.Height, View.Center, View.HalfHeight, background);
    }

    /// Hands over the last batches of the window's picture.
    internal static void Finish()
    {
        HandOver();
        Device?.Finish();
    }

    private static void HandOver() => Device?.Draw(Painter.Shapes, Painter.Quads);

    private static void Arrange()
    {
        Painter.Shapes.Arrange();
        Painter.Quads.Arrange();
    }

    private static void DrawInto(Texture target, Camera camera)
    {
        var at = camera.Transform.Position;
        Paint(target, target.Width, target.Height, new Vector2(at.X, at.Y), camera.Size, camera.Background);
        HandOver();
    }

    private static void Paint(Texture? target, int width, int height, Vector2 center, float halfHeight, Color background)
    {
        var half = new Vector2(halfHeight * width / height, halfHeight);
        Device!.Begin(target, width, height, center, half, background);
        Painter.Start(Flush, center - half, height / (2f * halfHeight));
        Stage.Paint(Painter);
        Arrange();
    }

    private static void FlushQuads()
    {
        Arrange();
        HandOver();
        Painter.Quads.Clear();
        Painter.Shapes.Clear();
    }
}

/// Draws the batches. Only called from the main thread.
internal interface IDrawDevice
{
    /// Starts a frame, for the window if there is no target. `center` and `half`, half the view's size, are in world units.
    void Begin(Texture? target, int width, int height, Vector2 center, Vector2 half, Color background);

    /// The masks are first drawn into a texture of their own, which masked quads look up.
    void Draw(QuadBuffer shapes, QuadBuffer quads);

    /// Ends the window's picture.
    void Finish() { }

    /// Uploads a texture before it is drawn.
    void Keep(Texture texture);

    /// Call this after a change of scene: a little later, pictures that the new scene doesn't show are freed. They are
    /// decoded again when they are needed.
    void TidySoon();

    /// RGBA with premultiplied alpha, top row first.
    byte[] Read(Texture texture);
}
