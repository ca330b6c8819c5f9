using System.Numerics;

namespace Orrin;

public enum TextAlign
{
    Left,
    Center,
    Right,
}

public enum TextAnchor
{
    Top,
    Middle,
    Bottom,
}

/// <summary>A text, with tags for colour, bold, size and links if `IsRich` is set (see `RichText`).</summary>
public class Label : Graphic, ISized
{
    private readonly TextLayout _layout = new();
    private readonly TextLayout _measure = new();
    private readonly TextPainter _painter = new();
    private CharacterPose[] _poses = [];
    private int _posesFor = -1;

    [Field] public string Text = "";
    [Field] public Font? Font;
    [Field] public float FontSize = 36f;
    [Field] public bool IsBold = true;
    [Field] public bool IsRich = true;
    [Field] public bool Wraps = true;

    /// <summary>Shrinks long texts down to this size before cutting them off; 0 keeps the size.</summary>
    [Field] public float MinFontSize;
    [Field] public TextAlign Align = TextAlign.Center;
    [Field] public TextAnchor Anchor = TextAnchor.Middle;
    [Field] public Color Outline = Color.Clear;
    [Field] public float OutlineWidth;
    [Field] public Color Shadow = Color.Clear;
    [Field] public Vector2 ShadowOffset = new(0f, -3f);
    [Field] public float ShadowBlur = 3f;
    [Field] public float LineSpacing = 1f;
    [Field] public float LetterSpacing;

    /// <summary>Whether the player writes this text.</summary>
    internal bool IsWritten { get; set; }

    /// <summary>Temporarily replaces `Outline`.</summary>
    public Color? OverrideOutline { get; set; }

    /// <summary>Incremented whenever the text is laid out again, for effects that move its characters.</summary>
    public int LayoutVersion => Laid().Version;

    /// <summary>The characters as currently laid out, from the upper left of the rectangle.</summary>
    public ReadOnlySpan<TextCharacter> Characters => Laid().Characters;

    /// <summary>The size of the text itself, within its rectangle.</summary>
    public Vector2 TextSize => Laid().Size;
    public int LineCount => Laid().LineCount;

    /// <summary>The font size after shrinking.</summary>
    public float ShownFontSize => FontSize * Laid().Scale;

    /// <summary>Whether the text does not fit into its rectangle, even at its smallest size.</summary>
    public bool IsCut => Laid().IsCut;

    /// <summary>One for each character, valid until the text is laid out again.</summary>
    public Span<CharacterPose> Poses
    {
        get
        {
            var layout = Laid();
            if (_poses.Length < layout.Count)
                _poses = new CharacterPose[layout.Count];
            if (_posesFor != layout.Version)
                Array.Fill(_poses, CharacterPose.None);
            _posesFor = layout.Version;
            return _poses.AsSpan(0, layout.Count);
        }
    }

    public IReadOnlyList<string> Links => Laid().Links;

    /// <summary>The boxes of a link, one for each line it covers, in the label's own units.</summary>
    public IEnumerable<RectF> LinkBoxes(int link)
    {
        var characters = Characters.ToArray();
        var corner = Corner;
        return characters.Where(c => c.Link == link).GroupBy(c => c.Line).Select(line =>
        {
            var (first, last) = (BoxOf(line.First()), BoxOf(line.Last()));
            return first with { X = corner.X + first.X, Y = corner.Y + first.Y, Width = last.X + last.Width - first.X };
        });
    }

    /// <summary>From the upper left of the label.</summary>
    private RectF BoxOf(in TextCharacter c)
    {
        var size = c.Size * _layout.Scale;
        return new RectF(c.Position.X, c.Position.Y - size * 0.27f, c.Advance, size * 1.25f);
    }

    /// <summary>The index of the link at a point in the world; -1 if there is none.</summary>
    public int LinkAt(Vector3 world) => CharacterAt(world) is >= 0 and var at ? Characters[at].Link : -1;

    /// <summary>The index of the character at a point in the world, including spaces; -1 if there is none.</summary>
    public int CharacterAt(Vector3 world)
    {
        var own = Transform.ToLocalPoint(world);
        var p = new Vector2(own.X, own.Y) - Corner;
        var characters = Characters;
        for (var i = 0; i < characters.Length; i++)
            if (BoxOf(characters[i]).Contains(p))
                return i;
        return -1;
    }

    public Vector2 PreferredSize(float width)
    {
        _measure.Update(Style(new Vector2(width, 0f)) with { MinSize = 0f, Wraps = Wraps && width > 0f });
        return new Vector2(MathF.Ceiling(_measure.Size.X), _measure.Size.Y);
    }

    protected internal override void Paint(Painter painter)
    {
        if (Text == "")
            return;
        var layout = Laid();
        _painter.Paint(painter, layout, Corner, new TextLook(OverrideOutline ?? Outline, OutlineWidth, Shadow, ShadowOffset, ShadowBlur),
            _posesFor == layout.Version ? _poses.AsSpan(0, layout.Count) : []);
    }

    private Vector2 Corner => Rect is { } rect ? new Vector2(rect.Min.X, rect.Max.Y) : Vector2.Zero;

    private TextLayout Laid()
    {
        _layout.Update(Style(Rect?.Size ?? Vector2.Zero));
        return _layout;
    }

    private TextStyle Style(Vector2 box) => new(Text ?? "", Font ?? Font.Default, FontSize, MinFontSize, IsBold, IsRich, Wraps,
        Align, Anchor, LineSpacing, LetterSpacing, box, IsWritten);
}
