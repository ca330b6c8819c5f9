namespace Orrin;

/// <summary>A picture that is solid along its middle and fades out towards its upper and lower edges. Ribbons and bolts are drawn
/// with it to get smooth edges.</summary>
internal static class SoftBand
{
    private const int Height = 32;

    /// <summary>The number is the fraction of the height that fades on each side.</summary>
    public static readonly Texture Firm = Make(0.12f);
    public static readonly Texture Glow = Make(0.5f);

    private static Texture Make(float rim)
    {
        var pixels = new byte[Height * 4];
        for (var y = 0; y < Height; y++)
        {
            var fromEdge = Math.Min(y, Height - 1 - y) / (Height - 1f);
            var alpha = Math.Clamp(fromEdge / rim, 0f, 1f);
            pixels.AsSpan(y * 4, 3).Fill(255);
            pixels[y * 4 + 3] = (byte)(alpha * alpha * (3f - 2f * alpha) * 255f);
        }
        var texture = new Texture(1, Height, "band");
        texture.SetPixels(pixels);
        return texture;
    }
}
