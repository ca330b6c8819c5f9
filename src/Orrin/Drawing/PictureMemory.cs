using System.Runtime.InteropServices;

namespace Orrin;

/// Room for a decoded picture, which is large and soon with the device. It lies outside of the memory that is collected: one page
/// of pictures takes as much as minutes of playing, and would bring the next collection that much nearer.
internal sealed unsafe class PictureMemory(int size) : IDisposable
{
    private void* _start = NativeMemory.AllocZeroed((nuint)size);

    public int Size => size;

    /// Only until it is disposed of, by whoever holds it.
    public Span<byte> Bytes => _start != null ? new Span<byte>(_start, size) : throw new ObjectDisposedException(nameof(PictureMemory));

    public void Dispose()
    {
        NativeMemory.Free(_start);
        _start = null;
        GC.SuppressFinalize(this);
    }

    ~PictureMemory() => NativeMemory.Free(_start);
}
