using System.Numerics;

namespace Orrin;

/// <summary>Quads that go to the device in one call.</summary>
internal struct Batch
{
    public int Quads;
    public int LastQuad;
    public Texture? Texture;
    public Material? Material;
    public bool IsMasked;

    /// <summary>Lower left corner and size of the drawn object in its own units; only for materials with their own shader.</summary>
    public Vector4 Bounds;

    /// <summary>The picture's area of the texture, for the same materials.</summary>
    public Vector4 Part;

    /// <summary>Left, bottom, right and top of all its quads.</summary>
    public Vector4 Box;
}

/// <summary>Quads to be sent to the device, growing as needed up to what its buffers hold. A quad joins an earlier batch of its
/// kind if it overlaps nothing drawn since then: rows of pictures with texts on them take two calls, not two each.</summary>
internal sealed class QuadBuffer
{
    public const int MaxQuads = 4096;
    private const int BatchesLookedBack = 8;
    private const int QuadsCompared = 96;

    private (Vector4 Box, int Previous)[] _quads = new (Vector4, int)[1024];

    public Vertex[] Vertices = new Vertex[4 * 1024];
    public Batch[] Batches = new Batch[64];

    /// <summary>Six per quad, batch by batch; filled by `Arrange`.</summary>
    public ushort[] Indices = new ushort[6 * 1024];
    public int QuadCount;
    public int BatchCount;

    public bool IsFull => QuadCount == MaxQuads;

    public void Clear()
    {
        QuadCount = 0;
        BatchCount = 0;
    }

    /// <summary>Returns the four corners to fill; `box` is the area they will cover.</summary>
    public Span<Vertex> Add(Texture? texture, Material? material, bool masked, in Vector4 bounds, in Vector4 part, in Vector4 box)
    {
        if (QuadCount == _quads.Length)
        {
            Array.Resize(ref _quads, QuadCount * 2);
            Array.Resize(ref Vertices, QuadCount * 8);
            Array.Resize(ref Indices, QuadCount * 12);
        }
        var at = Find(texture, material, masked, bounds, part, box);
        if (at < 0)
        {
            if (BatchCount == Batches.Length)
                Array.Resize(ref Batches, BatchCount * 2);
            at = BatchCount++;
            Batches[at] = new Batch
            {
                LastQuad = -1, Texture = texture, Material = material, IsMasked = masked, Bounds = bounds, Part = part, Box = box,
            };
        }
        ref var batch = ref Batches[at];
        _quads[QuadCount] = (box, batch.LastQuad);
        batch.LastQuad = QuadCount;
        batch.Quads++;
        var (least, most) = (Vector4.Min(batch.Box, box), Vector4.Max(batch.Box, box));
        batch.Box = new Vector4(least.X, least.Y, most.Z, most.W);
        return Vertices.AsSpan(QuadCount++ * 4, 4);
    }

    /// <summary>Lists the corners of each batch's quads in the order in which they were added.</summary>
    public void Arrange()
    {
        var end = 0;
        for (var b = 0; b < BatchCount; b++)
        {
            end += Batches[b].Quads * 6;
            var at = end;
            for (var quad = Batches[b].LastQuad; quad >= 0; quad = _quads[quad].Previous)
            {
                at -= 6;
                var v = (ushort)(quad * 4);
                Indices[at] = Indices[at + 3] = v;
                Indices[at + 1] = (ushort)(v + 1);
                Indices[at + 2] = Indices[at + 4] = (ushort)(v + 2);
                Indices[at + 5] = (ushort)(v + 3);
            }
        }
    }

    private int Find(Texture? texture, Material? material, bool masked, in Vector4 bounds, in Vector4 part, in Vector4 box)
    {
        var left = QuadsCompared;
        for (var i = BatchCount - 1; i >= 0 && i >= BatchCount - BatchesLookedBack; i--)
        {
            ref var batch = ref Batches[i];
            if (Joins(ref batch, texture, material, masked, bounds, part))
                return i;
            if (!Meet(batch.Box, box))
                continue;
            for (var quad = batch.LastQuad; quad >= 0; quad = _quads[quad].Previous)
                if (--left < 0 || Meet(_quads[quad].Box, box))
                    return -1;
        }
        return -1;
    }

    private static bool Meet(in Vector4 a, in Vector4 b) => a.X < b.Z && b.X < a.Z && a.Y < b.W && b.Y < a.W;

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
