/*
 * Checks what is drawn, in which order and in how many calls, along with the pacing of steps and
 * the upload of pictures. Most tests set up objects and call Record, which puts a Recorder in
 * place of the graphics device for one Graphics.Draw and returns the quads it was given. One test
 * opens a hidden window instead and compares real pixels. Graphics.Device is shared state, so
 * Record sets it back to null when it is done.
 */
using System.Runtime.InteropServices;

namespace Orrin.Tests;

public partial class DrawingTests
{
    /// <summary>Records what would go to the graphics device.</summary>
    private sealed class Recorder : IDrawDevice
    {
        public readonly List<(Texture? Texture, bool IsMasked, Vertex[] Corners)> Quads = [];

        public int Calls { get; private set; }

        public void Begin(Texture? target, int width, int height, Vector2 center, Vector2 half, Color background) => Quads.Clear();
        public void Keep(Texture texture) { }
        public void TidySoon() { }

        public void Draw(QuadBuffer shapes, QuadBuffer quads)
        {
            // Runs on across the batches, as they follow one another in a single index list with 6
            // indices to a quad.
            var first = 0;
            // Two triangles make a quad and share two corners, so the indices 0, 1, 2 and 5 give
            // the four different ones. Take keeps to the batches in use, since the list may be
            // longer than BatchCount.
            foreach (var batch in quads.Batches.Take(quads.BatchCount))
                for (var q = 0; q < batch.Quads; q++, first += 6)
                    Quads.Add((batch.Texture, batch.IsMasked, [.. new[] { 0, 1, 2, 5 }.Select(i => quads.Vertices[quads.Indices[first + i]])]));
            Calls = quads.BatchCount;
        }

        public byte[] Read(Texture texture) => [];
    }

    private static Recorder Record()
    {
        var recorder = new Recorder();
        Graphics.Device = recorder;
        Graphics.Draw();
        Graphics.Device = null;
        return recorder;
    }

    private static SpriteRenderer Add(string name, int order = 0, string layer = SortingLayers.Default)
    {
        var renderer = new SceneObject(name).AddComponent<SpriteRenderer>();
        (renderer.SortingOrder, renderer.SortingLayer) = (order, layer);
        // The texture carries the renderer's name, by which the tests recognise its quad.
        renderer.Sprite = new Sprite(new Texture(100, 100, name));
        return renderer;
    }

    [Fact]
    public void Renderers_and_canvases_share_one_order_of_layer_order_and_age()
    {
        using var view = new TestView();
        var image = view.Add("image").Object.AddComponent<RawImage>();
        image.Texture = new Texture(10, 10, "canvas");
        // Order -5 in the Skill layer must still come after order 7 in the default one: the layer
        // counts first, then the order, then the age.
        Add("skill", -5, SortingLayers.Skill);
        Add("over all", 1, SortingLayers.UI);
        Add("first", 7);
        Add("second", 7).Object.SetActive(false);
        Add("third", 7);
        Add("back", -3);
        Scenes.FindByName("first")!.SetActive(false);
        // The search by name may not find an object that is off, hence the question mark; the walk
        // over the roots then turns it on in either case. Neither way may make "first" younger
        // than "third".
        Scenes.FindByName("first")?.SetActive(true);
        Scenes.Active.Roots.First(r => r.Name == "first").SetActive(true);
        Scenes.Active.Roots.First(r => r.Name == "second").SetActive(true);
        Assert.Equal(["back", "first", "second", "third", "skill", "canvas", "over all"], Record().Quads.Select(q => q.Texture?.Name));
    }

    [Fact]
    public void Elements_that_do_not_overlap_share_a_draw_call()
    {
        using var view = new TestView();
        var textures = new[] { new Texture(10, 10, "picture"), new Texture(10, 10, "icon") };
        for (var row = 0; row < 10; row++)
            foreach (var texture in textures)
                view.Add(texture.Name, new Vector2(0f, row * 120f - 500f), new Vector2(400f, 100f)).Object.AddComponent<RawImage>().Texture = texture;
        // Picture and icon cover each other within a row, but rows are 120 apart and 100 high and
        // never touch. The ten pictures can therefore go first in one call and the ten icons in a
        // second.
        Assert.Equal(2, Record().Calls);
        // This one lies on row 4, which reaches from -70 to 30, so it must come after that row's
        // icon and cannot join the other pictures.
        view.Add("over", new Vector2(0f, 0f), new Vector2(10f, 10f)).Object.AddComponent<RawImage>().Texture = textures[0];
        var quads = Record().Quads;
        Assert.Equal(("picture", 21), (quads[^1].Texture!.Name, quads.Count));
    }

    [Fact]
    public void A_clipped_picture_keeps_its_scale()
    {
        using var view = new TestView();
        var holder = view.Add("holder", size: new Vector2(100f, 100f));
        holder.Object.AddComponent<ClipArea>();
        // The image reaches from 0 to 100 and the holder ends at 50, so half of it is left: 0 to
        // 0.5 in world units and also 0 to 0.5 in the texture. Squeezing the whole picture into
        // that half would give 1.
        var image = view.Add("image", new Vector2(50f, 0f), new Vector2(100f, 100f), holder).Object.AddComponent<RawImage>();
        image.Texture = new Texture(10, 10);
        view.Add("outside", new Vector2(150f, 0f), new Vector2(100f, 100f), holder).Object.AddComponent<Image>();
        var turned = view.Add("turned", new Vector2(0f, 50f), new Vector2(100f, 100f), holder);
        turned.LocalEuler = new Vector3(0f, 0f, 90f);
        turned.Object.AddComponent<RawImage>().Texture = image.Texture;
        var quads = Record().Quads;
        // The picture outside may leave no quad or one shrunk to a point, so only quads with
        // differing corners are counted.
        Assert.Equal(2, quads.Count(q => q.Corners.Any(c => c.Position != q.Corners[0].Position)));
        var (left, right) = (quads[0].Corners[0], quads[0].Corners[2]);
        Assert.Equal(0f, left.Position.X, 1e-5f);
        Assert.Equal(0.5f, right.Position.X, 1e-5f);
        Assert.Equal((0f, 0.5f), (MathF.Round(left.Uv.X, 5), MathF.Round(right.Uv.X, 5)));
        Assert.All(quads.SelectMany(q => q.Corners), c => Assert.True(MathF.Abs(c.Position.X) <= 0.5001f && MathF.Abs(c.Position.Y) <= 0.5001f));
    }

    [Fact]
    public void Smaller_levels_are_the_mean_of_the_larger_ones()
    {
        var levels = new byte[SmallerLevels.Size(5, 2)];
        // Each level halves both sides, rounds down and stops at 1: 5 by 2, 2 by 1, 1 by 1, with 4
        // bytes to a pixel.
        Assert.Equal((5 * 2 + 2 * 1 + 1) * 4, levels.Length);
        for (var pixel = 0; pixel < 10; pixel++)
            levels.AsSpan(pixel * 4, 4).Fill((byte)(pixel * 20 + 5));
        SmallerLevels.Fill(levels, 5, 2);
        // The first small pixel is the mean of 5, 25, 105 and 125, which is 65; the next is that
        // of 45, 65, 145 and 165, which is 105. The fifth column has no partner and drops out. The
        // last level is the mean of 65 and 105.
        Assert.Equal([65, 105, 85], new[] { 10, 11, 12 }.Select(i => (int)levels[i * 4]));
        Assert.All(Enumerable.Range(0, 13), i => Assert.Single(levels.AsSpan(i * 4, 4).ToArray().Distinct()));
    }

    private sealed class Broken : Renderer
    {
        protected internal override void Paint(Painter painter) => throw new InvalidOperationException("on purpose");
    }

    [Fact]
    public void A_renderer_that_fails_is_logged_and_the_others_are_drawn()
    {
        using var view = new TestView();
        new SceneObject("broken").AddComponent<Broken>();
        Add("whole");
        var log = new List<string>();
        void Hear(string text, string stack, LogKind kind) => log.Add(text);
        Log.Received += Hear;
        Record();
        // The second drawing fails as well, yet the log below holds a single report, so a broken
        // renderer does not fill the log frame after frame.
        Assert.Single(Record().Quads);
        Log.Received -= Hear;
        Assert.Equal(["broken (Broken) cannot be drawn", "InvalidOperationException: on purpose"], log);
    }

    /// <summary>The screen's frame rate, the frame times in milliseconds, and the steps that run in each frame.</summary>
    [Theory]
    [InlineData(60, "16.7 16.7 15 18 16.7", "1 1 1 1 1")]
    [InlineData(59, "16.9 16.9 16.9 16.9", "1 1 1 1")]
    [InlineData(60, "16.7 50 16.7 900 16.7", "1 3 1 4 1")]
    [InlineData(144, "10 10 10 10 10 33.4", "0 1 0 1 1 2")]
    [InlineData(30, "33.4 33.4 33.4", "2 2 2")]
    public void Steps_follow_the_frame_rate_if_it_fits_and_otherwise_the_clock(int rate, string pictures, string steps)
    {
        // A step lasts a 60th of a second. At 144 frames a second the clock decides: 10 ms give no
        // step, 20 ms one, and the rest is carried on. At 59 a frame is near enough to one step,
        // so small differences are ignored. A pause of 900 ms gives 4 steps, not 54.
        var pacing = new Pacing(rate);
        Assert.Equal(steps, string.Join(' ', pictures.Split(' ')
            .Select(ms => pacing.StepsFor(double.Parse(ms, System.Globalization.CultureInfo.InvariantCulture) / 1000))));
    }

    /// <summary>
    /// Environment.SetEnvironmentVariable does not reach the environment that native libraries read
    /// on Unix, so DISPLAY is set through libc.
    /// </summary>
    [LibraryImport("libc", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int setenv(string name, string value, int overwrite);

    /// <summary>On the real device: the window shows what the author wrote.</summary>
    [Fact]
    public void Colours_masks_and_shaders_come_out_as_authored()
    {
        // Must come before the window, which needs the display. The using declarations end in
        // reverse order, so the window closes first.
        using var display = TestDisplay.Start(d => setenv("DISPLAY", d, 1));
        using var view = new TestView();
        using var window = GameWindow.Open("test", 540, 960, hidden: true);
        Assert.NotNull(window);
        var white = new Texture(8, 8);
        white.SetPixels(Enumerable.Repeat((byte)255, 8 * 8 * 4).ToArray());
        SpriteRenderer Box(int column, int order, Color color)
        {
            var box = new SceneObject($"box {column}").AddComponent<SpriteRenderer>();
            (box.Sprite, box.Size, box.Color, box.SortingOrder) = (new Sprite(white), Vector2.One, color, order);
            box.Transform.Position = new Vector3(column * 1.5f, 0f, 0f);
            return box;
        }
        new SceneObject("camera").AddComponent<Camera>().Background = Color.Parse("#102030");
        Box(-2, 0, Color.Parse("#ff0000"));
        Box(-2, 1, Color.Parse("#0000ff80"));
        Box(-1, 0, Color.Parse("#404040"));
        Box(-1, 1, Color.Parse("#804000")).Blend = Blend.Additive;
        var grey = Box(0, 0, Color.Parse("#ff0000"));
        // A material of its own, so that _Sat takes the colour out of this box only.
        grey.Material = new Material(Material.Standard);
        grey.Material.SetFloat("_Sat", 0f);
        Box(1, 5, Color.White).MaskInteraction = MaskInteraction.VisibleInside;
        Box(2, 5, Color.White).MaskInteraction = MaskInteraction.VisibleOutside;
        var mask = new SceneObject("mask").AddComponent<SpriteMask>();
        (mask.Sprite, mask.Transform.LocalScale, mask.Transform.Position) = (new Sprite(white), new Vector3(100f, 6.25f, 1f), new Vector3(0f, 0.25f, 0f));
        var cover = view.Add("cover", new Vector2(0f, 500f), new Vector2(1000f, 200f));
        var image = cover.Object.AddComponent<Image>();
        (image.Color, image.Material) = (Color.Parse("#ffff00"), new Material("RectHole"));
        image.Material.SetVector("_Center", new Vector4(0.5f, 0.5f, 0f, 0f));
        foreach (var (name, value) in new[] { ("_Width", 0.2f), ("_Height", 0.1f), ("_RoundRadius", 0.02f), ("_AspectRatio", 5f) })
            image.Material.SetFloat(name, value);
        GameLoop.Step();
        Graphics.Draw();
        var pixels = GlDevice.ReadWindow(540, 960);
        string At(float x, float y)
        {
            // WorldToScreen counts y upwards from the bottom, while the pixels begin with the top
            // row, hence 959 minus y. There are 4 bytes to a pixel. The point must lie inside the
            // window.
            var p = View.WorldToScreen(new Vector3(x, y, 0f));
            var at = ((959 - (int)p.Y) * 540 + (int)p.X) * 4;
            return $"#{pixels[at]:x2}{pixels[at + 1]:x2}{pixels[at + 2]:x2}";
        }
        Assert.Equal("#102030", At(0f, -5f));
        // Blue with alpha 80 over red: 128 of 255 is blue, and the remaining 127 is red.
        Assert.Equal("#7f0080", At(-3f, 0f));
        // Additive means a sum per channel: 40 + 80 is c0, 40 + 40 is 80, and 40 + 0 is 40.
        Assert.Equal("#c08040", At(-1.5f, 0f));
        // Without saturation red leaves only its brightness, 0.299 of 255, which is 76 or 4c.
        Assert.Equal("#4c4c4c", At(0f, 0f));
        // The mask is centred at y 0.25, so 0.2 lies inside it and -0.2 outside; the two boxes
        // answer in opposite ways.
        Assert.Equal(("#ffffff", "#102030"), (At(1.5f, 0.2f), At(1.5f, -0.2f)));
        Assert.Equal(("#102030", "#ffffff"), (At(3f, 0.2f), At(3f, -0.2f)));
        // The second point lies in the hole that RectHole cuts, where the background shows; the
        // others are on the cover around it. The _AspectRatio of 5 is the cover's 1000 by 200.
        Assert.Equal(("#ffff00", "#102030", "#ffff00"), (At(-2f, 5f), At(0.8f, 5.3f), At(0f, 5.95f)));
    }

    /// <summary>The device marks a picture as sent before it asks for the pixels.</summary>
    [Fact]
    public void A_redrawn_picture_is_uploaded_again()
    {
        static byte[] Grey(int size, byte value) => Texture.Encode([.. Enumerable.Repeat(value, size * size * 4)], size, size, SkiaSharp.SKEncodedImageFormat.Png, 100);
        static byte FirstByte(Texture texture)
        {
            using var levels = texture.TakeLevels()!;
            return levels.Bytes[0];
        }
        var texture = new Texture(2, 2, "picture", () => Grey(2, 255)) { DeviceId = 5 };
        Assert.Equal(255, FirstByte(texture));
        texture.Replace(4, 4, () => Grey(4, 0));
        // Sets the version as the device does, before the pixels are taken. TakeLevels must still
        // hand out the new picture and not what was read for the old one.
        texture.DeviceVersion = texture.Version;
        Assert.Equal(0, FirstByte(texture));
    }

    [Fact]
    public void A_text_that_overfills_the_glyph_pages_is_complete_in_the_next_frame()
    {
        using var view = new TestView(1080, 1920);
        var label = view.Add("text", size: new Vector2(9000f, 500f)).Object.AddComponent<Label>();
        (label.Text, label.FontSize, label.Wraps) = ("ABCDEFGHIJKLMNOPQRST", 400f, false);
        // The version is read before the drawing, so a first frame that already overfills the
        // pages ends the loop at once.
        var (before, during) = (GlyphAtlas.Version, Record());
        // Each smaller size needs new glyphs, so the pages fill up until the atlas starts anew.
        // After the loop, during holds the very frame in which that happened.
        for (; GlyphAtlas.Version == before; during = Record())
            label.FontSize -= 10f;
        // The frame of the change may still use the old pages, so they must live until it is
        // drawn.
        Assert.All(during.Quads, q => Assert.False(q.Texture!.IsDisposed));
        Assert.All(Record().Quads, q => Assert.False(q.Texture!.IsDisposed));
    }
}
