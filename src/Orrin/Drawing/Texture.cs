using SkiaSharp;

namespace Orrin;

/// A picture in memory of the graphics device; without a window only its size is real. Whoever makes one disposes of it.
public sealed class Texture : IDisposable
{
    private Func<byte[]>? _encoded;
    private Task<byte[]>? _pixels;

    public Texture(int width, int height, string name = "")
    {
        Width = width;
        Height = height;
        Name = name;
    }

    /// From a picture file's bytes (PNG, JPEG), which are read and decoded when the pixels are first asked for.
    public Texture(int width, int height, string name, Func<byte[]> encoded) : this(width, height, name) => _encoded = encoded;

    public string Name { get; }
    public int Width { get; private set; }
    public int Height { get; private set; }
    public bool IsDisposed { get; private set; }

    /// Counts up when the picture is replaced and has to go to the device again.
    public int Version { get; private set; }

    /// The device's own number for it; 0 while it is not there.
    internal uint DeviceId { get; set; }

    /// Starts decoding in the background, so that the first drawing need not wait.
    public void Prepare()
    {
        if (_encoded is { } encoded)
            _pixels ??= Task.Run(() => Decode(encoded(), Width, Height));
    }

    /// RGBA with alpha multiplied in, the top row first; none when the pixels come from elsewhere. Given out once.
    internal byte[]? TakePixels()
    {
        Prepare();
        var pixels = _pixels;
        _pixels = null;
        return pixels?.GetAwaiter().GetResult();
    }

    internal void Replace(int width, int height, Func<byte[]> encoded)
    {
        (Width, Height, _encoded, _pixels) = (width, height, encoded, null);
        Version++;
    }

    public void Dispose() => IsDisposed = true;

    private static byte[] Decode(byte[] encoded, int width, int height)
    {
        var pixels = new byte[width * height * 4];
        using var codec = SKCodec.Create(new SKMemoryStream(encoded));
        unsafe
        {
            fixed (byte* at = pixels)
            {
                var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
                if (codec == null || codec.GetPixels(info, (nint)at) is not (SKCodecResult.Success or SKCodecResult.IncompleteInput))
                    throw new FormatException("not a picture of the expected size");
            }
        }
        return pixels;
    }
}
