using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Orrin;

/// <summary>A picture in the graphics device's memory; without a window, only its size is real. Its creator should dispose of it;
/// otherwise it is removed from the device when it is garbage-collected.</summary>
public sealed class Texture : IDisposable
{
    private static readonly ConcurrentQueue<(uint Device, uint Target)> Forgotten = new();
    private static readonly ConcurrentQueue<WeakReference<Texture>> Prepared = new();

    /// <summary>The step in which it was last drawn, or `Awaited` once it has been prepared for a picture to come.</summary>
    private long _lastDrawn = Awaited;
    private const long Awaited = long.MaxValue;

    private Func<byte[]>? _encoded;
    private Task<PictureMemory>? _levels;

    public Texture(int width, int height, string name = "")
    {
        Width = width;
        Height = height;
        Name = name;
    }

    /// <summary>From the bytes of a picture file (PNG, JPEG), which are read and decoded when the pixels are first needed.</summary>
    public Texture(int width, int height, string name, Func<byte[]> encoded) : this(width, height, name) => _encoded = encoded;

    internal Texture(PixelBuffer buffer, string name) : this(buffer.Width, buffer.Height, name) => Buffer = buffer;

    public string Name { get; }
    public int Width { get; private set; }
    public int Height { get; private set; }
    public bool IsDisposed { get; private set; }

    /// <summary>Incremented when the picture is replaced and has to be uploaded again.</summary>
    public int Version { get; private set; }

    /// <summary>Pixels that may change at any time.</summary>
    internal PixelBuffer? Buffer { get; private set; }

    /// <summary>The device's own number for the texture; 0 until it is uploaded.</summary>
    internal uint DeviceId { get; set; }
    internal int DeviceVersion { get; set; }

    /// <summary>The device's own number for the target that cameras use to draw into the texture.</summary>
    internal uint TargetId { get; set; }

    /// <summary>The size in a picture file's header; null for anything else.</summary>
    public static (int Width, int Height)? SizeOf(byte[] file)
    {
        using var codec = SKCodec.Create(new SKMemoryStream(file));
        return codec is { Info: { Width: > 0, Height: > 0 } info } ? (info.Width, info.Height) : null;
    }

    /// <summary>From a complete picture file (PNG, JPEG), such as a download. If it is broken or larger than allowed, this logs an
    /// error and returns null: a few bytes could claim all memory.</summary>
    public static Texture? FromFile(byte[] file, string name, int largest)
    {
        if (SizeOf(file) is not var (width, height) || Math.Max(width, height) > largest)
        {
            Log.Error($"'{name}' is not a picture that can be read, or too large");
            return null;
        }
        var texture = new Texture(width, height, name, () => file);
        texture.Prepare();
        return texture;
    }

    /// <summary>Starts decoding in the background; the texture is then uploaded automatically, so that the first draw need not wait.
    /// Without a device there is nothing to prepare.</summary>
    public void Prepare()
    {
        _lastDrawn = Awaited;
        if (!Graphics.IsOn || _encoded is not { } encoded || _levels != null || DeviceId != 0 && DeviceVersion == Version)
            return;
        _levels = Task.Run(() => DecodeLevels(encoded(), Width, Height));
        Prepared.Enqueue(new WeakReference<Texture>(this));
    }

    /// <summary>Prepares a picture that may never be shown: unlike others, it doesn't outlast the next change of scene.</summary>
    public void Anticipate()
    {
        Prepare();
        NoteDrawn();
    }

    internal void NoteDrawn() => _lastDrawn = Time.Step;

    /// <summary>Whether it hasn't been drawn for this many steps and can be decoded again.</summary>
    internal bool CanGo(int steps) => DeviceId != 0 && TargetId == 0 && Buffer == null && _encoded != null && _lastDrawn < Time.Step - steps;

    /// <summary>The next prepared texture that still has to be uploaded; only decoded ones unless `evenUnfinished`.</summary>
    internal static Texture? TakePrepared(bool evenUnfinished = false)
    {
        for (var left = Prepared.Count; left > 0 && Prepared.TryDequeue(out var next); left--)
            if (next.TryGetTarget(out var texture) && texture is { IsDisposed: false, _levels: { } levels })
            {
                if (evenUnfinished || levels.IsCompleted)
                    return texture;
                Prepared.Enqueue(next);
            }
        return null;
    }

    /// <summary>Four bytes per pixel, red first, alpha not premultiplied.</summary>
    public void SetPixels(ReadOnlySpan<byte> rgba, bool bottomRowFirst = false)
    {
        if (rgba.Length != Width * Height * 4)
            throw new ArgumentException($"{Name}: {rgba.Length} bytes for {Width} x {Height} pixels");
        Buffer ??= new PixelBuffer(Width, Height);
        _encoded = null;
        for (var y = 0; y < Height; y++)
        {
            var from = rgba.Slice((bottomRowFirst ? Height - 1 - y : y) * Width * 4, Width * 4);
            var to = Buffer.Bytes.AsSpan(y * Width * 4, Width * 4);
            for (var i = 0; i < from.Length; i += 4)
            {
                var alpha = from[i + 3];
                for (var part = 0; part < 3; part++)
                    to[i + part] = (byte)((from[i + part] * alpha + 127) / 255);
                to[i + 3] = alpha;
            }
        }
        Buffer.Touch(0, 0, Width, Height);
    }

    /// <summary>Four bytes per pixel, top row first, alpha not premultiplied. What cameras have drawn is read back from the
    /// device.</summary>
    public byte[] GetPixels()
    {
        var pixels = Buffer is { IsGrey: false } ? Buffer.Bytes
            : _encoded is { } encoded ? Decode(encoded())
            : Graphics.Device?.Read(this) ?? new byte[Width * Height * 4];
        var plain = new byte[pixels.Length];
        for (var i = 0; i < pixels.Length; i += 4)
        {
            var alpha = plain[i + 3] = pixels[i + 3];
            for (var part = 0; part < 3 && alpha > 0; part++)
                plain[i + part] = (byte)Math.Min(255, (pixels[i + part] * 255 + alpha / 2) / alpha);
        }
        return plain;
    }

    public byte[] ToPng() => Encode(GetPixels(), Width, Height, SKEncodedImageFormat.Png, 100);
    public byte[] ToJpeg(int quality = 75) => Encode(GetPixels(), Width, Height, SKEncodedImageFormat.Jpeg, quality);

    internal static byte[] Encode(byte[] rgba, int width, int height, SKEncodedImageFormat format, int quality)
    {
        var pinned = GCHandle.Alloc(rgba, GCHandleType.Pinned);
        try
        {
            using var pixmap = new SKPixmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul), pinned.AddrOfPinnedObject());
            using var data = pixmap.Encode(format, quality);
            return data?.ToArray() ?? throw new InvalidOperationException($"a picture of {width} x {height} pixels cannot be encoded");
        }
        finally
        {
            pinned.Free();
        }
    }

    /// <summary>All levels of the picture as RGBA with premultiplied alpha, top row first; null if the pixels come from elsewhere.
    /// Handed out only once, to be freed by the caller. A broken picture is logged once and shows nothing.</summary>
    internal PictureMemory? TakeLevels()
    {
        var levels = _levels ?? (_encoded is { } encoded ? Task.Run(() => DecodeLevels(encoded(), Width, Height)) : null);
        _levels = null;
        try
        {
            return levels?.GetAwaiter().GetResult();
        }
        catch (Exception e)
        {
            Log.Error($"Texture {Name} cannot be read: {e.Message}");
            return new PictureMemory(SmallerLevels.Size(Width, Height));
        }
    }

    internal void Replace(int width, int height, Func<byte[]> encoded)
    {
        (Width, Height, _encoded, _levels) = (width, height, encoded, null);
        Version++;
    }

    public void Dispose()
    {
        IsDisposed = true;
        Forget();
        GC.SuppressFinalize(this);
    }

    ~Texture() => Forget();

    /// <summary>Takes the next texture that the device can free.</summary>
    internal static bool TryTakeForgotten(out (uint Device, uint Target) ids) => Forgotten.TryDequeue(out ids);

    private void Forget()
    {
        if (DeviceId != 0)
            Forgotten.Enqueue((DeviceId, TargetId));
        (DeviceId, TargetId) = (0, 0);
    }

    private static PictureMemory DecodeLevels(byte[] encoded, int width, int height)
    {
        var levels = new PictureMemory(SmallerLevels.Size(width, height));
        try
        {
            Decode(encoded, width, height, levels.Bytes);
            SmallerLevels.Fill(levels.Bytes, width, height);
            return levels;
        }
        catch
        {
            levels.Dispose();
            throw;
        }
    }

    private byte[] Decode(byte[] encoded)
    {
        var pixels = new byte[Width * Height * 4];
        Decode(encoded, Width, Height, pixels);
        return pixels;
    }

    private static unsafe void Decode(byte[] encoded, int width, int height, Span<byte> pixels)
    {
        using var codec = SKCodec.Create(new SKMemoryStream(encoded));
        var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
        fixed (byte* at = pixels)
            if (codec == null || codec.GetPixels(info, (nint)at) is not (SKCodecResult.Success or SKCodecResult.IncompleteInput))
                throw new FormatException("not a picture of the expected size");
    }
}
