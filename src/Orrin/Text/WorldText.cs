using System.Numerics;

namespace Orrin;

/// <summary>A text in the world, sorted like a sprite. Lengths are in world units.</summary>
public sealed class WorldText : Renderer
{
    private readonly TextLayout _layout = new();
    private readonly TextPainter _painter = new();

    [Field] public string Text = "";
    [Field] public Font? Font;
    [Field] public float FontSize = 0.5f;
    [Field] public bool IsBold = true;
    [Field] public Color Outline = Color.Clear;
    [Field] public float OutlineWidth;
    [Field] public Color Shadow = Color.Clear;
    [Field] public TextAlign Align = TextAlign.Center;

    protected internal override void Paint(Painter painter)
    {
        if (string.IsNullOrEmpty(Text))
            return;
        _layout.Update(new TextStyle(Text, Font ?? Font.Default, FontSize, MinSize: 0f, IsBold, IsRich: true, Wraps: false, Align,
            TextAnchor.Middle, LineSpacing: 1f, LetterSpacing: 0f, Vector2.Zero, IsWritten: false));
        _painter.Paint(painter, _layout, Vector2.Zero,
            new TextLook(Outline, OutlineWidth, Shadow, new Vector2(0f, -0.06f) * FontSize, 0.08f * FontSize), []);
    }
}
