namespace Orrin;

/// <summary>Pixels in memory that change while they are shown; the device only fetches the area that was touched.</summary>
internal sealed class PixelBuffer(int width, int height, bool isGrey = false)
{
    public int Width => width;
    public int Height => height;

    /// <summary>Two bytes per pixel instead of four, both holding the coverage.</summary>
    public bool IsGrey => isGrey;

    /// <summary>Top row first, with premultiplied alpha.</summary>
    public byte[] Bytes { get; } = new byte[width * height * (isGrey ? 2 : 4)];

    public int Left { get; private set; } = int.MaxValue;
    public int Top { get; private set; } = int.MaxValue;
    public int Right { get; private set; }
    public int Bottom { get; private set; }
    public bool IsTouched => Right > Left;

    public void Touch(int x, int y, int w, int h)
    {
        (Left, Top) = (Math.Min(Left, x), Math.Min(Top, y));
        (Right, Bottom) = (Math.Max(Right, x + w), Math.Max(Bottom, y + h));
    }

    public void MarkFetched() => (Left, Top, Right, Bottom) = (int.MaxValue, int.MaxValue, 0, 0);
}
