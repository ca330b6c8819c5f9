using System.Numerics;
using System.Runtime.InteropServices;

namespace Orrin;

/// <summary>A corner of a quad, as sent to the device.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct Vertex
{
    /// <summary>In the world.</summary>
    public Vector2 Position;
    public Vector2 Uv;

    /// <summary>RGBA bytes with premultiplied alpha; with an alpha of 0 the colour adds light.</summary>
    public uint Color;

    /// <summary>Bytes: saturation, mask channels, 255 to show outside the masks, 255 for a plain colour without a picture.</summary>
    public uint Extra;

    /// <summary>Position within the drawn object, as a fraction of its size.</summary>
    public Vector2 Local;
}
