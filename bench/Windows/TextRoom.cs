using System.Numerics;

namespace Vellaro.Bench;

/// <summary>Finds texts that fit their own rectangle but not what is around them: the box they stand on, or an area that clips
/// them.</summary>
internal static class TextRoom
{
    /// <summary>Letters closer to the end of a box touch its rim. In interface units, like all lengths here.</summary>
    private const float Air = 4f;

    /// <summary>Capitals and digits, as a fraction of the font size.</summary>
    private const float CapitalHeight = 0.71f;

    /// <summary>A text within this distance of the middle of a box belongs to it.</summary>
    private const float MiddleOfBox = 6f;

    private const float Solid = 0.5f;

    /// <summary>A box looks the same behind a whole line, except for its rim.</summary>
    private const float OtherColour = 0.2f;

    private static readonly Painter Painter = new();
    private static readonly Dictionary<Texture, byte[]> Pictures = [];

    /// <summary>The object that cuts the text; null if all of it has room.</summary>
    public static SceneObject? CutBy(Label label) =>
        LinesOf(label).Select(line => AreaThatCuts(label, line) ?? BoxThatIsLeft(label, line)).FirstOrDefault(found => found != null);

    /// <summary>What the letters of each line cover, without their outline.</summary>
    public static RectF[] LinesOf(Label label)
    {
        var (corner, scale) = (new Vector2(label.Rect!.Min.X, label.Rect.Max.Y), label.ShownFontSize / label.FontSize);
        return
        [
            .. label.Characters.ToArray().Where(c => c.IsVisible).GroupBy(c => c.Line).Select(line =>
            {
                var (first, last) = (line.First(), line.Last());
                return new RectF(corner.X + first.Position.X, corner.Y + first.Position.Y,
                    last.Position.X + last.Advance - first.Position.X, first.Size * scale * CapitalHeight);
            }),
        ];
    }

    /// <summary>What can be scrolled into view isn't cut, and what lies wholly outside is hidden on purpose.</summary>
    private static SceneObject? AreaThatCuts(Label label, RectF line)
    {
        var (cutsAcross, cutsUp) = (true, true);
        for (var at = label.Transform; at != null; at = at.Parent)
        {
            if (at.Object.GetComponent<ScrollView>() is { } scroll)
                (cutsAcross, cutsUp) = (cutsAcross && !scroll.Horizontal, cutsUp && !scroll.Vertical);
            cutsAcross &= at.Object.GetComponent<SnapScroller>() == null;
            if (at is not UIRect { Clip: not null } area)
                continue;
            var (low, high) = (area.ToLocalPoint(PointOf(label, line, 0f, 0f)), area.ToLocalPoint(PointOf(label, line, 1f, 1f)));
            var isSeen = high.X > area.Min.X && low.X < area.Max.X && high.Y > area.Min.Y && low.Y < area.Max.Y;
            if (isSeen && (cutsAcross && (low.X < area.Min.X || high.X > area.Max.X) || cutsUp && (low.Y < area.Min.Y || high.Y > area.Max.Y)))
                return at.Object;
        }
        return null;
    }

    private static SceneObject? BoxThatIsLeft(Label label, RectF line)
    {
        var center = PointOf(label, line, 0.5f, 0.5f);
        if (Behind(label.Transform, center) is not { } box)
            return null;
        // What fills a bar may end behind the text.
        if (box.Transform.Parent is UIRect { Graphic: Image bar } && IsBelow(label.Transform, bar.Transform) && !IsBelow(label.Transform, box.Transform)
            && ColourOf(bar, center).W >= Solid)
            box = bar;
        // An outlined text is readable across an edge too, such as a number in the corner of a picture.
        if (label.OutlineWidth > 0f && MathF.Abs(label.Transform.ToLocalPoint(box.Rect!.Center).Y - line.Y - line.Height / 2f) > MiddleOfBox)
            return null;
        var hasRim = box.Kind == ImageKind.Sliced;
        if (hasRim)
            line = line with { X = line.X - Air, Width = line.Width + 2f * Air };
        foreach (var up in new[] { 0f, 1f })
        {
            var middle = ColourOf(box, PointOf(label, line, 0.5f, up));
            foreach (var end in new[] { ColourOf(box, PointOf(label, line, 0f, up)), ColourOf(box, PointOf(label, line, 1f, up)) })
                if (end.W < Solid || hasRim && label.OutlineWidth == 0f && Vector4.Distance(middle, end) > OtherColour)
                    return box.Object;
        }
        return null;
    }

    private static bool IsBelow(Transform? at, Transform above) => at != null && (at == above || IsBelow(at.Parent, above));

    private static Vector3 PointOf(Label label, RectF line, float across, float up) =>
        label.Transform.ToWorldPoint(new Vector3(line.X + line.Width * across, line.Y + line.Height * up, 0f));

    /// <summary>The image that was drawn last at this point before the object itself.</summary>
    private static Image? Behind(Transform at, Vector3 point)
    {
        for (; at.Parent is { } parent; at = parent)
        {
            var place = Enumerable.Range(0, parent.ChildCount).First(i => parent.GetChild(i) == at);
            if (LastOf(parent, place, point) is { } found)
                return found;
        }
        return null;
    }

    /// <summary>The topmost image at this point among the first children and the object itself.</summary>
    private static Image? LastOf(Transform at, int children, Vector3 point)
    {
        for (var i = children - 1; i >= 0; i--)
            if (at.GetChild(i) is { Object.ActiveSelf: true } child && LastOf(child, child.ChildCount, point) is { } found)
                return found;
        return at is UIRect { Graphic: Image image } && ColourOf(image, point).W >= Solid ? image : null;
    }

    /// <summary>Draws only this point of the image.</summary>
    private static Vector4 ColourOf(Image image, Vector3 point)
    {
        const float speck = 1e-4f;
        Painter.Start(() => { }, Vector2.Zero, 1f);
        Painter.SetClip(new Vector4(point.X - speck, point.Y - speck, point.X + speck, point.Y + speck));
        Painter.Begin(image.Rect!.ToWorld, image.Color, null, image.Blend);
        image.Paint(Painter);
        if (Painter.Quads.QuadCount == 0)
            return Vector4.Zero;
        var corner = Painter.Quads.Vertices[0];
        return Parts(BitConverter.GetBytes(corner.Color)) * PixelOf(Painter.Quads.Batches[0].Texture, corner.Uv);
    }

    private static Vector4 PixelOf(Texture? texture, Vector2 at)
    {
        if (texture == null)
            return Vector4.One;
        if (!Pictures.TryGetValue(texture, out var pixels))
            Pictures[texture] = pixels = texture.GetPixels();
        var (x, y) = (Math.Clamp((int)(at.X * texture.Width), 0, texture.Width - 1), Math.Clamp((int)(at.Y * texture.Height), 0, texture.Height - 1));
        return Parts(pixels.AsSpan((y * texture.Width + x) * 4, 4));
    }

    private static Vector4 Parts(ReadOnlySpan<byte> rgba) => new Vector4(rgba[0], rgba[1], rgba[2], rgba[3]) / 255f;
}
