using System.Numerics;
using System.Runtime.InteropServices;

namespace Orrin;

/// A corner of a quad, as it goes to the device.
[StructLayout(LayoutKind.Sequential)]
internal struct Vertex
{
    /// In the world.
    public Vector2 Position;
    public Vector2 Uv;

    /// RGBA bytes, alpha multiplied in; with an alpha of 0 the colour adds light.
    public uint Color;

    /// Bytes: saturation, mask channels, 255 to show outside the masks, 255 for a plain colour without a picture.
    public uint Extra;

    /// Place within the drawn thing, as a fraction of its size.
    public Vector2 Local;
}

/// Quads that go to the device in one call.
internal struct Batch
{
    public int FirstQuad;
    public int Quads;
    public Texture? Texture;
    public Material? Material;
    public bool IsMasked;

    /// Lower left corner and size of the drawn thing in its own units; only for materials with a shader of their own.
    public Vector4 Bounds;

    /// The picture's part of the texture, likewise.
    public Vector4 Part;
}

/// Quads on their way to the device, grown as needed up to what 16-bit indices reach.
internal sealed class QuadBuffer
{
    public const int MaxQuads = 16384;

    public Vertex[] Vertices = new Vertex[4 * 1024];
    public Batch[] Batches = new Batch[64];
    public int QuadCount;
    public int BatchCount;

    public bool IsFull => QuadCount == MaxQuads;

    public void Clear()
    {
        QuadCount = 0;
        BatchCount = 0;
    }

    public Span<Vertex> Add(Texture? texture, Material? material, bool masked, in Vector4 bounds, in Vector4 part)
    {
        if (BatchCount == 0 || !Joins(ref Batches[BatchCount - 1], texture, material, masked, bounds, part))
        {
            if (BatchCount == Batches.Length)
                Array.Resize(ref Batches, Batches.Length * 2);
            Batches[BatchCount++] = new Batch
            {
                FirstQuad = QuadCount, Texture = texture, Material = material, IsMasked = masked, Bounds = bounds, Part = part,
            };
        }
        if (QuadCount * 4 == Vertices.Length)
            Array.Resize(ref Vertices, Vertices.Length * 2);
        Batches[BatchCount - 1].Quads++;
        return Vertices.AsSpan(QuadCount++ * 4, 4);
    }

    private static bool Joins(ref Batch batch, Texture? texture, Material? material, bool masked, in Vector4 bounds, in Vector4 part)
    {
        if (!ReferenceEquals(batch.Material, material) || batch.IsMasked != masked)
            return false;
        if (material != null && (batch.Bounds != bounds || batch.Part != part))
            return false;
        if (ReferenceEquals(batch.Texture, texture) || texture == null)
            return true;
        if (batch.Texture != null)
            return false;
        batch.Texture = texture;
        return true;
    }
}
