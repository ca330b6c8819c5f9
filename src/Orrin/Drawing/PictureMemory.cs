using System.Runtime.InteropServices;

namespace Orrin;

/// <summary>Memory for a decoded picture, which is large and soon uploaded to the device. It is not garbage-collected: one page of
/// pictures takes as much as minutes of playing, and would trigger the next collection that much sooner.</summary>
internal sealed unsafe class PictureMemory(int size) : IDisposable
{
    private void* _start = NativeMemory.AllocZeroed((nuint)size);

    public int Size => size;

    /// <summary>Only valid until the owner disposes of it.</summary>
    public Span<byte> Bytes => _start != null ? new Span<byte>(_start, size) : throw new ObjectDisposedException(nameof(PictureMemory));

    public void Dispose()
    {
        NativeMemory.Free(_start);
        _start = null;
        GC.SuppressFinalize(this);
    }

    ~PictureMemory() => NativeMemory.Free(_start);
}
