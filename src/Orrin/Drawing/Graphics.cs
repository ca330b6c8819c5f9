using System.Numerics;

namespace Orrin;

/// Draws the finished step: what the cameras see, to the window or to pictures. Without a device nothing is drawn and all
/// else runs as ever.
public static class Graphics
{
    private static readonly Painter Painter = new();
    private static readonly Action Flush = FlushQuads;

    internal static IDrawDevice? Device { get; set; }

    /// Whether pictures are drawn at all.
    public static bool IsOn => Device != null;

    /// Starts to decode what the object and all below it may come to show. Otherwise the first drawing waits for it.
    public static void Prepare(SceneObject root)
    {
        if (!IsOn)
            return;
        foreach (var renderer in root.GetComponentsInChildren<SpriteRenderer>(true))
            renderer.Sprite?.Texture.Prepare();
        foreach (var image in root.GetComponentsInChildren<Image>(true))
            image.Sprite?.Texture.Prepare();
    }

    /// Sends the device what is prepared and not yet there. That takes as long as it takes: for moments that nobody watches.
    public static void FinishPreparing()
    {
        while (Device != null && Texture.TakePrepared(true) is { } texture)
            Device.Keep(texture);
    }

    /// Draws all cameras, the main one last.
    internal static void Draw()
    {
        Build();
        HandOver();
    }

    /// Everything up to the point at which the batches are ready for the device.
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

    internal static void HandOver() => Device?.Draw(Painter.Shapes, Painter.Quads);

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

/// What draws the batches. All calls come from the main thread.
internal interface IDrawDevice
{
    /// A new picture: the window's without a target. The view's middle and half size are places in the world.
    void Begin(Texture? target, int width, int height, Vector2 center, Vector2 half, Color background);

    /// The masks go into a picture of their own first, which the masked quads look up.
    void Draw(QuadBuffer shapes, QuadBuffer quads);

    /// Sends a picture before it is drawn.
    void Keep(Texture texture);

    /// RGBA, the top row first, alpha multiplied in.
    byte[] Read(Texture texture);
}
