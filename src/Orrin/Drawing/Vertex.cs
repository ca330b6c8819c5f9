using System.Numerics;
using System.Runtime.InteropServices;

namespace Orrin;

/// A corner of a quad, as sent to the device.
[StructLayout(LayoutKind.Sequential)]
internal struct Vertex
{
    /// In the world.
    public Vector2 Position;
    public Vector2 Uv;

    /// RGBA bytes with premultiplied alpha; with an alpha of 0 the colour adds light.
    public uint Color;

    /// Bytes: saturation, mask channels, 255 to show outside the masks, 255 for a plain colour without a picture.
    public uint Extra;

    /// Position within the drawn object, as a fraction of its size.
    public Vector2 Local;
}
