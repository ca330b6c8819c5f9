namespace Orrin;

/// A picture in memory of the graphics device; without a window only its size is real. Whoever makes one disposes of it.
public sealed class Texture : IDisposable
{
    public Texture(int width, int height, string name = "")
    {
        Width = width;
        Height = height;
        Name = name;
    }

    public string Name { get; }
    public int Width { get; private set; }
    public int Height { get; private set; }
    public bool IsDisposed { get; private set; }

    /// The device's own number for it; 0 while it is not there.
    internal uint DeviceId { get; set; }

    public void Dispose() => IsDisposed = true;
}
