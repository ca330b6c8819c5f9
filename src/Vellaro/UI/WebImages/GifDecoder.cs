using System.Runtime.InteropServices;

namespace Vellaro.Tools.UI.VLWebImage;

/// <summary>Reads an animated GIF, one composed frame at a time. This file handles the blocks and how frames are layered;
/// `LzwReader` unpacks the colour indices of a frame.</summary>
public class GifDecoder
{
    public enum Status
    {
        Ok,
        FormatError,
        OpenError,
    }

    /// <summary>The data is the decoder's own buffer, which the next frame overwrites. Rows run from bottom to top, with four
    /// bytes per pixel, red first.</summary>
    public class GifFrame(byte[] data, float delay)
    {
        public readonly byte[] data = data;

        /// <summary>Seconds.</summary>
        public readonly float delay = delay;
    }

    /// <summary>For the screen, and for each frame on it. A header of a few bytes could otherwise ask for sixteen gigabytes.</summary>
    public const int MostPixels = 4 << 20;

    private const int Image = 0x2C, Extension = 0x21, Trailer = 0x3B;
    private const int GraphicControl = 0xF9, Application = 0xFF;
    private const int ToBackground = 2, ToPrevious = 3;
    private const string Looping = "NETSCAPE2.0";
    private static readonly (int First, int Step)[] Passes = [(0, 8), (4, 8), (2, 4), (1, 2)];

    private readonly byte[] block = new byte[256];
    private readonly LzwReader _lzw = new();
    private Stream? inStream;
    private Status status;
    private int width, height;
    private int loopCount = 1;
    private int[]? gct;
    private int bgIndex, bgColor, lastBgColor;

    // The areas of the current frame and of the previous one.
    private (int X, int Y, int Width, int Height) _place, _lastPlace;
    private int dispose, lastDispose;
    private bool transparency;
    private int transIndex;
    private float delay;
    private long imageDataOffset;
    private int[] image = [];
    private int[]? _beforeLast;
    private byte[] bitmap = [];
    private GifFrame? currentFrame;
    private int frameCount;

    /// <summary>Known once the end has been reached.</summary>
    public int TotalNumberOfFrames { get; private set; }
    public bool AllFramesDecoded { get; private set; }

    public Status GetStatus() => status;
    public GifFrame? GetCurrentFrame() => currentFrame;
    public float GetCurrentFrameDelay() => currentFrame?.delay ?? 0f;
    public int GetFrameCount() => frameCount;
    public int GetLoopCount() => loopCount;
    public int GetImageWidth() => width;
    public int GetImageHeight() => height;

    public Status Read(Stream? stream)
    {
        (status, frameCount, currentFrame, AllFramesDecoded, TotalNumberOfFrames) = (Status.Ok, 0, null, false, 0);
        (gct, _beforeLast, image, bitmap, lastDispose, dispose) = (null, null, [], [], 0, 0);
        inStream = stream;
        if (stream == null)
            return status = Status.OpenError;
        ReadHeader();
        return status;
    }

    public void Reset()
    {
        if (inStream is { } stream)
            stream.Position = 0;
        Read(inStream);
    }

    public void Close() => inStream?.Dispose();

    /// <summary>Composes the next frame. With `loop` the first one follows the last; otherwise `AllFramesDecoded` marks the end.</summary>
    public void ReadContents(bool loop)
    {
        while (status == Status.Ok)
            switch (Read())
            {
                case Image:
                    ReadImage();
                    return;
                case Extension:
                    ReadExtension();
                    break;
                // Without any frames this would loop forever.
                case Trailer when frameCount > 0:
                    TotalNumberOfFrames = frameCount;
                    if (!loop)
                    {
                        AllFramesDecoded = true;
                        return;
                    }
                    frameCount = 0;
                    inStream!.Position = imageDataOffset;
                    break;
                case 0:
                    break;
                default:
                    status = Status.FormatError;
                    break;
            }
    }

    /// <summary>For truncated files: treats what has been decoded so far as the whole animation.</summary>
    internal void EndHere() => (AllFramesDecoded, TotalNumberOfFrames) = (true, Math.Max(frameCount, TotalNumberOfFrames));

    private void ReadHeader()
    {
        var signature = string.Concat(Enumerable.Range(0, 6).Select(_ => (char)Read()));
        if (!signature.StartsWith("GIF", StringComparison.Ordinal))
        {
            status = Status.FormatError;
            return;
        }
        (width, height) = (ReadShort(), ReadShort());
        var packed = Read();
        bgIndex = Read();
        Read();
        if ((long)width * height > MostPixels || packed < 0)
            status = Status.FormatError;
        else if ((packed & 0x80) != 0)
            gct = ReadColorTable(2 << (packed & 7));
        bgColor = gct?[bgIndex & 255] ?? 0;
        imageDataOffset = inStream!.Position;
    }

    /// <summary>Always returns 256 entries; those beyond the file's own are transparent.</summary>
    private int[]? ReadColorTable(int count)
    {
        var colors = new byte[3 * count];
        if (inStream!.ReadAtLeast(colors, colors.Length, false) < colors.Length)
        {
            status = Status.FormatError;
            return null;
        }
        var table = new int[256];
        for (var i = 0; i < count; i++)
            table[i] = 0xFF << 24 | colors[3 * i + 2] << 16 | colors[3 * i + 1] << 8 | colors[3 * i];
        return table;
    }

    private void ReadExtension()
    {
        switch (Read())
        {
            case GraphicControl:
                Read();
                var packed = Read();
                dispose = Math.Max(1, packed >> 2 & 7);
                transparency = (packed & 1) != 0;
                delay = ReadShort() / 100f;
                transIndex = Read() & 255;
                Read();
                break;
            case Application when ReadBlock() >= Looping.Length && System.Text.Encoding.ASCII.GetString(block, 0, Looping.Length) == Looping:
                for (var size = ReadBlock(); size > 0 && status == Status.Ok; size = ReadBlock())
                    if (block[0] == 1 && size >= 3)
                        loopCount = block[1] | block[2] << 8;
                break;
            default:
                Skip();
                break;
        }
    }

    private void ReadImage()
    {
        _place = (ReadShort(), ReadShort(), ReadShort(), ReadShort());
        var packed = Read();
        var table = (packed & 0x80) != 0 ? ReadColorTable(2 << (packed & 7)) : gct;
        if (table == gct && bgIndex == transIndex)
            bgColor = 0;
        if (table == null || packed < 0 || (long)_place.Width * _place.Height > MostPixels)
            status = Status.FormatError;
        if (status != Status.Ok)
            return;
        var opaque = table![transIndex];
        if (transparency)
            table[transIndex] = 0;
        var pixels = _lzw.Read(inStream!, _place.Width * _place.Height);
        if (pixels == null)
            status = Status.FormatError;
        else
        {
            if (image.Length == 0)
                (image, bitmap) = (new int[width * height], new byte[width * height * 4]);
            ClearLast();
            Draw(pixels, table, (packed & 0x40) != 0);
            MemoryMarshal.AsBytes(image.AsSpan()).CopyTo(bitmap);
            currentFrame = new GifFrame(bitmap, delay);
            frameCount++;
        }
        table[transIndex] = opaque;
        (lastDispose, _lastPlace, lastBgColor) = (dispose, _place, bgColor);
    }

    /// <summary>Disposes of the previous frame in the way it asks for.</summary>
    private void ClearLast()
    {
        if (lastDispose == ToPrevious && _beforeLast != null)
            _beforeLast.CopyTo(image, 0);
        else if (lastDispose == ToBackground)
            for (var line = _lastPlace.Y; line < Math.Min(height, _lastPlace.Y + _lastPlace.Height); line++)
                Line(line, _lastPlace).Fill(transparency ? 0 : lastBgColor);
        if (dispose == ToPrevious)
            image.CopyTo(_beforeLast ??= new int[image.Length], 0);
    }

    private void Draw(ReadOnlySpan<byte> pixels, int[] table, bool isInterlaced)
    {
        var row = 0;
        foreach (var (first, step) in isInterlaced ? Passes : [(0, 1)])
            for (var line = first; line < _place.Height; line += step, row++)
            {
                if (_place.Y + line >= height)
                    continue;
                var to = Line(_place.Y + line, _place);
                var from = pixels.Slice(row * _place.Width, to.Length);
                for (var x = 0; x < to.Length; x++)
                    if (table[from[x]] is not 0 and var color)
                        to[x] = color;
            }
    }

    /// <summary>The part of a screen line covered by a frame.</summary>
    private Span<int> Line(int line, (int X, int Y, int Width, int Height) place)
    {
        var from = Math.Min(place.X, width);
        return image.AsSpan((height - 1 - line) * width + from, Math.Min(place.Width, width - from));
    }

    /// <summary>-1 at the end.</summary>
    private int Read() => inStream!.ReadByte();
    private int ReadShort() => Read() is >= 0 and var low && Read() is >= 0 and var high ? low | high << 8 : Fail();

    private int ReadBlock()
    {
        var size = Math.Max(0, Read());
        return inStream!.ReadAtLeast(block.AsSpan(0, size), size, false) == size ? size : Fail();
    }

    private void Skip()
    {
        while (status == Status.Ok && ReadBlock() > 0)
        {
        }
    }

    private int Fail()
    {
        status = Status.FormatError;
        return 0;
    }
}
