using System.Numerics;
using Raylib_cs;

namespace Orrin;

/// <summary>Draws batches with OpenGL. Needs an open window.</summary>
internal sealed unsafe class GlDevice : IDrawDevice
{
    private const int Float = Rlgl.FLOAT;
    private const int Byte = Rlgl.UNSIGNED_BYTE;

    /// <summary>After this many steps, the new scene has drawn everything it shows.</summary>
    private const int StepsToShow = Time.StepsPerSecond;

    /// <summary>More than software drawing ever has under way at once.</summary>
    private const int PicturesUnderWay = 8;

    /// <summary>The textures that the device holds, with their sizes in bytes.</summary>
    internal static readonly Dictionary<uint, (string Name, long Size, WeakReference<Texture> Texture)> Held = [];

    /// <summary>Buffers take turns, so that filling one does not wait until the last one is drawn.</summary>
    private readonly (uint Array, uint Vertices, uint Indices)[] _buffers = new (uint, uint, uint)[3];
    private readonly ShaderPrograms _programs = new();
    private readonly SmallerPicture _smaller = new();
    private readonly uint[] _tinyTargets = new uint[2];
    private readonly int _largestTexture = 16384;
    private int _buffer;
    private long _tidyAt = long.MaxValue;
    private bool _hasTidied;
    private uint _target;
    private Vector2 _center, _half, _size;
    private bool _hasMasks;
    private Color? _background;
    private uint _maskTarget, _maskTexture;
    private Vector2 _maskSize;

    public GlDevice()
    {
        for (var i = 0; i < _buffers.Length; i++)
        {
            var array = Rlgl.LoadVertexArray();
            Rlgl.EnableVertexArray(array);
            _buffers[i] = (array, Rlgl.LoadVertexBuffer(null, QuadBuffer.MaxQuads * 4 * sizeof(Vertex), true),
                Rlgl.LoadVertexBufferElement(null, QuadBuffer.MaxQuads * 6 * sizeof(ushort), true));
            Attribute(0, 2, Float, 0);
            Attribute(1, 2, Float, 8);
            Attribute(2, 4, Byte, 16);
            Attribute(3, 4, Byte, 20);
            Attribute(4, 2, Float, 24);
            Rlgl.DisableVertexArray();
        }
    }

    private static void Attribute(uint index, int parts, int type, int offset)
    {
        Rlgl.SetVertexAttribute(index, parts, type, type == Byte, sizeof(Vertex), offset);
        Rlgl.EnableVertexAttribute(index);
    }

    public void Begin(Texture? target, int width, int height, Vector2 center, Vector2 half, Color background)
    {
        while (Texture.TryTakeForgotten(out var ids))
        {
            if (ids.Target != 0)
                Rlgl.UnloadFramebuffer(ids.Target);
            Unload(ids.Device);
        }
        if (Time.Step >= _tidyAt)
            ForgetUnused();
        if (target == null && Texture.TakePrepared() is { } prepared)
            Use(prepared);
        _center = center;
        (_target, _size) = target == null ? _smaller.Begin(new Vector2(width, height)) : (TargetOf(target), new Vector2(width, height));
        // Textures store the top row first, so anything drawn into one is drawn upside down.
        _half = target == null ? half : half with { Y = -half.Y };
        _hasMasks = false;
        _background = target == null ? background with { A = 1f } : background;
    }

    public void Finish()
    {
        _smaller.Stretch();
        if (_hasTidied)
            LetGo();
        _hasTidied = false;
    }

    /// <summary>Software drawing keeps the textures of each picture, even deleted ones, until another picture takes its place in the queue.
    /// The later places are only needed now and then, and would keep a whole battle's textures. While the window's picture is being
    /// drawn, these tiny ones take all the places.</summary>
    private void LetGo()
    {
        for (var i = 0; i < PicturesUnderWay; i++)
        {
            ref var target = ref _tinyTargets[i % _tinyTargets.Length];
            if (target == 0)
                target = MakeTarget(1, 1).Target;
            Bind(target, Vector2.One);
            Rlgl.ClearScreenBuffers();
        }
        Bind(0, _size);
    }

    /// <summary>Clearing is put off until the first batches: with some drivers it takes as long as the last frame.</summary>
    private void Clear()
    {
        if (_background is not var (r, g, b, a))
            return;
        Rlgl.ClearColor(Part(r * a), Part(g * a), Part(b * a), Part(a));
        Rlgl.ClearScreenBuffers();
        _background = null;
    }

    private static byte Part(float f) => (byte)(Math.Clamp(f, 0f, 1f) * 255f + 0.5f);

    private static void Bind(uint target, Vector2 size)
    {
        if (target == 0)
            Rlgl.DisableFramebuffer();
        else
            Rlgl.EnableFramebuffer(target);
        Rlgl.Viewport(0, 0, (int)size.X, (int)size.Y);
    }

    public void Draw(QuadBuffer shapes, QuadBuffer quads)
    {
        Bind(_target, _size);
        Clear();
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        Rlgl.EnableColorBlend();
        if (shapes.QuadCount > 0)
        {
            BindMasks();
            Blend(Rlgl.ONE);
            DrawBatches(shapes, ShaderPrograms.Mask);
            Bind(_target, _size);
        }
        if (quads.QuadCount == 0)
            return;
        Blend(Rlgl.ONE_MINUS_SRC_ALPHA);
        DrawBatches(quads, null);
    }

    private static void Blend(int below)
    {
        Rlgl.SetBlendFactors(Rlgl.ONE, below, Rlgl.FUNC_ADD);
        Rlgl.SetBlendMode(BlendMode.Custom);
    }

    private void BindMasks()
    {
        if (_maskSize != _size)
        {
            if (_maskTarget != 0)
            {
                Rlgl.UnloadFramebuffer(_maskTarget);
                Rlgl.UnloadTexture(_maskTexture);
            }
            _maskSize = _size;
            (_maskTarget, _maskTexture) = MakeTarget((int)_size.X, (int)_size.Y);
        }
        Bind(_maskTarget, _size);
        if (_hasMasks)
            return;
        Rlgl.ClearColor(0, 0, 0, 0);
        Rlgl.ClearScreenBuffers();
        _hasMasks = true;
    }

    private void DrawBatches(QuadBuffer quads, string? shader)
    {
        _buffer = (_buffer + 1) % _buffers.Length;
        var (array, vertexBuffer, indexBuffer) = _buffers[_buffer];
        fixed (Vertex* vertices = quads.Vertices)
            Rlgl.UpdateVertexBuffer(vertexBuffer, vertices, quads.QuadCount * 4 * sizeof(Vertex), 0);
        fixed (ushort* indices = quads.Indices)
            Rlgl.UpdateVertexBufferElements(indexBuffer, indices, quads.QuadCount * 6 * sizeof(ushort), 0);
        // Textures that still need decoding are decoded in parallel.
        for (var i = 0; i < quads.BatchCount; i++)
            if (quads.Batches[i].Texture is { DeviceId: 0 } missing)
                missing.Prepare();
        var first = 0;
        for (var i = 0; i < quads.BatchCount; i++)
        {
            ref var batch = ref quads.Batches[i];
            // Uploading a texture unbinds the vertex array, so textures come first.
            var texture = batch.Texture == null ? 0 : Use(batch.Texture);
            batch.Texture?.NoteDrawn();
            var program = _programs.Get(shader ?? NameOf(batch.Material), batch.IsMasked);
            program.Use(_center, _half, _size, batch);
            Rlgl.ActiveTextureSlot(1);
            Rlgl.EnableTexture(batch.IsMasked ? _maskTexture : 0);
            Rlgl.ActiveTextureSlot(0);
            Rlgl.EnableTexture(texture != 0 ? texture : Rlgl.GetTextureIdDefault());
            Rlgl.EnableVertexArray(array);
            Rlgl.DrawVertexArrayElements(first * 6, batch.Quads * 6, null);
            first += batch.Quads;
        }
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
    }

    private static string NameOf(Material? material) => material == null ? Material.Standard
        : material.Shader == Material.Standard ? ShaderPrograms.Scrolling : material.Shader;

    public void Keep(Texture texture) => Use(texture);

    public void TidySoon() => _tidyAt = Time.Step + StepsToShow;

    private void ForgetUnused()
    {
        _tidyAt = long.MaxValue;
        _hasTidied = true;
        foreach (var (_, _, held) in Held.Values.ToArray())
            if (held.TryGetTarget(out var texture) && texture.CanGo(StepsToShow))
            {
                Unload(texture.DeviceId);
                texture.DeviceId = 0;
            }
    }

    /// <summary>Uploads the texture, or the part that changed, if necessary.</summary>
    private uint Use(Texture texture)
    {
        if (texture.IsDisposed)
            return 0;
        if (texture.DeviceId == 0 || texture.DeviceVersion != texture.Version)
            Send(texture);
        if (texture.Buffer is not { IsTouched: true } changed)
            return texture.DeviceId;
        var unit = changed.IsGrey ? 2 : 4;
        var (top, height) = (changed.Top, changed.Bottom - changed.Top);
        fixed (byte* pixels = changed.Bytes)
            Rlgl.UpdateTexture(texture.DeviceId, 0, top, changed.Width, height, FormatOf(changed), pixels + top * changed.Width * unit);
        changed.MarkFetched();
        return texture.DeviceId;
    }

    private void Send(Texture texture)
    {
        if (texture.DeviceId != 0)
            Unload(texture.DeviceId);
        texture.DeviceVersion = texture.Version;
        if (texture.Width > _largestTexture || texture.Height > _largestTexture)
        {
            Log.Error($"Texture {texture.Name} is too large for this device: {texture.Width} x {texture.Height}");
            texture.DeviceId = Rlgl.LoadTexture(null, 1, 1, PixelFormat.UncompressedR8G8B8A8, 1);
            return;
        }
        if (texture.Buffer is { } buffer)
        {
            fixed (byte* pixels = buffer.Bytes)
                texture.DeviceId = Rlgl.LoadTexture(pixels, texture.Width, texture.Height, FormatOf(buffer), 1);
            buffer.MarkFetched();
            Smooth(texture.DeviceId, false);
            Held[texture.DeviceId] = (texture.Name, buffer.Bytes.Length, new(texture));
            return;
        }
        using var levels = texture.TakeLevels();
        fixed (byte* pixels = levels == null ? [] : levels.Bytes)
            texture.DeviceId = levels == null ? Rlgl.LoadTexture(null, texture.Width, texture.Height, PixelFormat.UncompressedR8G8B8A8, 1)
                : LevelUpload.Send(pixels, texture.Width, texture.Height);
        Smooth(texture.DeviceId, levels != null);
        Held[texture.DeviceId] = (texture.Name, levels?.Size ?? texture.Width * texture.Height * 4L, new(texture));
    }

    private static void Unload(uint texture)
    {
        Held.Remove(texture);
        Rlgl.UnloadTexture(texture);
    }

    private static PixelFormat FormatOf(PixelBuffer buffer) =>
        buffer.IsGrey ? PixelFormat.UncompressedGrayAlpha : PixelFormat.UncompressedR8G8B8A8;

    private static void Smooth(uint texture, bool withLevels)
    {
        Rlgl.TextureParameters(texture, Rlgl.TEXTURE_WRAP_S, Rlgl.TEXTURE_WRAP_CLAMP);
        Rlgl.TextureParameters(texture, Rlgl.TEXTURE_WRAP_T, Rlgl.TEXTURE_WRAP_CLAMP);
        Rlgl.TextureParameters(texture, Rlgl.TEXTURE_MAG_FILTER, Rlgl.TEXTURE_FILTER_LINEAR);
        Rlgl.TextureParameters(texture, Rlgl.TEXTURE_MIN_FILTER,
            withLevels ? Rlgl.TEXTURE_FILTER_LINEAR_MIP_NEAREST : Rlgl.TEXTURE_FILTER_LINEAR);
    }

    private uint TargetOf(Texture texture)
    {
        Use(texture);
        if (texture.TargetId == 0)
            texture.TargetId = MakeTarget(texture.DeviceId);
        return texture.TargetId;
    }

    internal static (uint Target, uint Texture) MakeTarget(int width, int height)
    {
        var texture = Rlgl.LoadTexture(null, width, height, PixelFormat.UncompressedR8G8B8A8, 1);
        Smooth(texture, false);
        return (MakeTarget(texture), texture);
    }

    private static uint MakeTarget(uint texture)
    {
        var target = Rlgl.LoadFramebuffer();
        Rlgl.FramebufferAttach(target, texture, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        return target;
    }

    public byte[] Read(Texture texture)
    {
        var pixels = new byte[texture.Width * texture.Height * 4];
        var read = Rlgl.ReadTexturePixels(Use(texture), texture.Width, texture.Height, PixelFormat.UncompressedR8G8B8A8);
        if (read == null)
            return pixels;
        new ReadOnlySpan<byte>(read, pixels.Length).CopyTo(pixels);
        Raylib.MemFree(read);
        return pixels;
    }

    /// <summary>The contents of the window as RGBA, top row first.</summary>
    public static byte[] ReadWindow(int width, int height)
    {
        var pixels = new byte[width * height * 4];
        var read = Rlgl.ReadScreenPixels(width, height);
        new ReadOnlySpan<byte>(read, pixels.Length).CopyTo(pixels);
        Raylib.MemFree(read);
        return pixels;
    }
}
