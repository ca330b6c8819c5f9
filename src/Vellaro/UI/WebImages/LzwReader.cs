namespace Vellaro.Tools.UI.VLWebImage;

/// <summary>Unpacks the colour indices of a GIF frame. Missing or broken data is read as index 0.</summary>
internal sealed class LzwReader
{
    private const int MaxStackSize = 4096;
    private readonly short[] prefix = new short[MaxStackSize];
    private readonly byte[] suffix = new byte[MaxStackSize];
    private readonly byte[] pixelStack = new byte[MaxStackSize + 1];
    private readonly byte[] _block = new byte[255];
    private byte[] pixels = [];
    private Stream _stream = Stream.Null;
    private int _left, _at, _bits, _bitCount;
    private bool _isOver;

    /// <summary>Leaves the stream just after the frame. Null for code sizes that no GIF has, or if the stream ends inside a
    /// block.</summary>
    public byte[]? Read(Stream stream, int count)
    {
        (_stream, _left, _at, _bits, _bitCount, _isOver) = (stream, 0, 0, 0, 0, false);
        if (pixels.Length < count)
            pixels = new byte[count];
        Array.Clear(pixels);
        var first = stream.ReadByte();
        if (first is < 0 or > 11)
            return null;
        Unpack(first, count);
        while (!_isOver)
            NextBlock();
        return _left < 0 ? null : pixels;
    }

    private void Unpack(int first, int count)
    {
        var (clear, end) = (1 << first, (1 << first) + 1);
        var (size, free, old, top) = (first + 1, end + 1, -1, (byte)0);
        for (var code = 0; code < clear; code++)
            suffix[code] = (byte)code;
        for (var i = 0; i < count;)
        {
            var code = NextCode(size);
            if (code == clear)
            {
                (size, free, old) = (first + 1, end + 1, -1);
                continue;
            }
            if (code < 0 || code == end || code > free || old < 0 && code > end)
                return;
            var (stacked, at) = (0, code);
            // The code being defined right now: the previous code's indices, followed by the first of them again.
            if (code == free)
            {
                pixelStack[stacked++] = top;
                at = old;
            }
            for (; at >= clear; at = prefix[at])
                pixelStack[stacked++] = suffix[at];
            pixelStack[stacked++] = top = suffix[at];
            // A full table stays unchanged until it is cleared.
            if (old >= 0 && free < MaxStackSize)
            {
                (prefix[free], suffix[free]) = ((short)old, top);
                if (++free == 1 << size && size < 12)
                    size++;
            }
            old = code;
            while (stacked > 0 && i < count)
                pixels[i++] = pixelStack[--stacked];
        }
    }

    /// <summary>-1 at the end of the data.</summary>
    private int NextCode(int size)
    {
        while (_bitCount < size)
        {
            if (_at == _left)
                NextBlock();
            if (_isOver)
                return -1;
            _bits |= _block[_at++] << _bitCount;
            _bitCount += 8;
        }
        var code = _bits & (1 << size) - 1;
        _bits >>= size;
        _bitCount -= size;
        return code;
    }

    private void NextBlock()
    {
        var size = _stream.ReadByte();
        (_at, _left) = (0, Math.Max(0, size));
        if (size > 0 && _stream.ReadAtLeast(_block.AsSpan(0, size), size, false) < size)
            _left = -1;
        _isOver = _left <= 0;
    }
}
