using System.Globalization;
using System.Numerics;
using System.Text;

namespace Orrin;

/// <summary>Everything that affects line breaks and character positions. Lengths are in the owner's own units.</summary>
internal readonly record struct TextStyle(string Text, Font Font, float Size, float MinSize, bool IsBold, bool IsRich, bool Wraps,
    TextAlign Align, TextAnchor Anchor, float LineSpacing, float LetterSpacing, Vector2 Box, bool IsWritten);

/// <summary>A character of a laid-out text.</summary>
public struct TextCharacter
{
    /// <summary>The position in the source text, including tags.</summary>
    public int Index { get; internal set; }
    public int Rune { get; internal set; }
    public int Line { get; internal set; }

    /// <summary>The left end of the character on the baseline, in the label's own units.</summary>
    public Vector2 Position { get; internal set; }
    public float Advance { get; internal set; }
    public float Size { get; internal set; }

    /// <summary>The index of the link it belongs to; -1 for none.</summary>
    public int Link { get; internal set; }

    internal FontFace? Face;
    internal ushort Glyph;
    internal float Em;
    internal Color? Color;

    /// <summary>False for spaces, line breaks and characters that no font has.</summary>
    public readonly bool IsVisible => Glyph != 0;
}

/// <summary>Breaks a text into lines and positions its characters. Reuses its arrays, so that changing the text allocates
/// nothing.</summary>
internal sealed class TextLayout
{
    /// <summary>The line height and the position of the baseline, as fractions of the font size: capitals are centred in the
    /// line.</summary>
    private const float LineHeight = 1.25f;
    private const float Ascent = 0.985f;

    private const int ThinBlank = 0x2009, NarrowBlank = 0x202f;

    /// <summary>A line filled to this fraction may end early rather than in the middle of a word.</summary>
    private const float FullEnough = 0.5f;

    /// <summary>A last line is too short below this fraction of the longest.</summary>
    private const float Stub = 0.37f;

    private TextStyle _style;
    private TextCharacter[] _characters = [];
    private readonly List<string> _links = [];
    private readonly List<(int Start, int End, float Width, float Size)> _lines = [];
    private readonly Stack<(RichText.Kind Kind, float Size, Color? Color, bool Bold, int Link)> _open = new();

    /// <summary>Whether the text continues the one before it, as if somebody were writing it.</summary>
    private bool _grows;

    public int Version { get; private set; }
    public int Count { get; private set; }
    public Span<TextCharacter> Characters => _characters.AsSpan(0, Count);
    public IReadOnlyList<string> Links => _links;
    public int LineCount => _lines.Count;

    /// <summary>The size of the text itself, without the box around it.</summary>
    public Vector2 Size { get; private set; }

    /// <summary>The font size after shrinking, as a fraction of the requested size.</summary>
    public float Scale { get; private set; } = 1f;

    /// <summary>Whether the text does not fit into the box, even at its smallest size.</summary>
    public bool IsCut { get; private set; }

    /// <summary>True if the text had to be laid out again.</summary>
    public bool Update(in TextStyle style)
    {
        if (Version > 0 && style == _style)
            return false;
        if (style.Text != _style.Text)
            _grows = _style.Text is { Length: > 0 } before && style.Text.StartsWith(before, StringComparison.Ordinal);
        _style = style;
        Version++;
        Read();
        Scale = 1f;
        Break();
        IsCut = Count > 0 && !Fits();
        if (IsCut && style.MinSize > 0f && style.MinSize < style.Size)
            Shrink();
        if (_style.Wraps && _lines.Count > 1 && !IsCut && (_style.Align == TextAlign.Center || EndsWithStub()))
            Balance();
        Place();
        return true;
    }

    private void Read()
    {
        Count = 0;
        _links.Clear();
        _open.Clear();
        var (text, size, color, bold, link) = (_style.Text, _style.Size, (Color?)null, _style.IsBold, -1);
        for (var i = 0; i < text.Length;)
        {
            if (text[i] == '<' && _style.IsRich && new RichText.Tag(text.AsSpan(i)) is { Length: > 0 } tag)
            {
                i += tag.Length;
                if (tag.Closes)
                {
                    if (_open.Count > 0 && _open.Peek().Kind == tag.Kind)
                        (_, size, color, bold, link) = _open.Pop();
                    continue;
                }
                _open.Push((tag.Kind, size, color, bold, link));
                switch (tag.Kind)
                {
                    case RichText.Kind.Color when Color.TryParse(tag.Value, out var c):
                        color = c;
                        break;
                    case RichText.Kind.Size:
                        size = RichText.SizeOf(tag.Value, _style.Size);
                        break;
                    case RichText.Kind.Bold:
                        bold = true;
                        break;
                    case RichText.Kind.Link:
                        link = _links.Count;
                        _links.Add(tag.Value.ToString());
                        break;
                }
                continue;
            }
            if (Rune.DecodeFromUtf16(text.AsSpan(i), out var rune, out var used) != System.Buffers.OperationStatus.Done)
                rune = Rune.ReplacementChar;
            if (rune.Value != '\r')
                Add(i, rune.Value, size, color, bold, link);
            i += Math.Max(1, used);
        }
    }

    private void Add(int index, int rune, float size, Color? color, bool bold, int link)
    {
        if (Count == _characters.Length)
            Array.Resize(ref _characters, Math.Max(16, Count * 2));
        var face = bold ? _style.Font.Bold : _style.Font.Regular;
        // Few fonts have the narrow blank that doesn't break.
        var found = face.Find(rune == NarrowBlank ? ThinBlank : rune);
        if (found.Glyph == 0 && rune > ' ' && FontFallback.Find(rune, bold) is { } other)
            (face, found) = (other, other.Find(rune));
        // Otherwise nobody would see that there is something, such as the name of another player.
        if (found.Glyph == 0 && IsVisible(rune))
            found = face.Find('?');
        var isBlank = rune <= ' ' || rune is 0xa0 or NarrowBlank or 0x3000 or >= 0x2000 and <= 0x200f or 0xfeff;
        _characters[Count++] = new TextCharacter
        {
            Index = index, Rune = rune, Size = size, Color = color, Link = link, Face = face,
            Glyph = isBlank ? (ushort)0 : found.Glyph,
            Em = rune is '\n' or >= 0x200b and <= 0x200f or 0xfe0f ? 0f : found.Advance,
        };
    }

    private static bool IsVisible(int rune) => Rune.GetUnicodeCategory(new Rune(rune)) is not (UnicodeCategory.Control or UnicodeCategory.Format
        or UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark or UnicodeCategory.SpaceSeparator or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator);

    private float AdvanceOf(in TextCharacter c) => c.Em == 0f ? 0f : (c.Em * c.Size + _style.LetterSpacing) * Scale;

    private void Break() => Break(_style.Wraps && _style.Box.X > 0f ? _style.Box.X : float.MaxValue);

    private void Break(float width)
    {
        _lines.Clear();
        width += 0.01f;
        var (start, x, lastBreak, widthAtBreak) = (0, 0f, -1, 0f);
        for (var i = 0; i < Count; i++)
        {
            ref var c = ref _characters[i];
            if (c.Rune == '\n')
            {
                EndLine(start, i);
                (start, x, lastBreak) = (i + 1, 0f, -1);
                continue;
            }
            if (i > start && CanBreakBefore(i) && (lastBreak < 0 || widthAtBreak < width * FullEnough || IsWordAt(i) || !IsWordAt(lastBreak)))
                (lastBreak, widthAtBreak) = (i, x);
            x += AdvanceOf(c);
            if (x <= width || i == start || c.Rune == ' ')
                continue;
            if (lastBreak < 0)
                (lastBreak, widthAtBreak) = (i, x - AdvanceOf(c));
            EndLine(start, lastBreak);
            (start, x, lastBreak) = (lastBreak, x - widthAtBreak, -1);
        }
        EndLine(start, Count);
    }

    private void EndLine(int start, int end)
    {
        var (width, size, last) = (0f, 0f, end);
        while (last > start && _characters[last - 1].Rune == ' ')
            last--;
        for (var i = start; i < end; i++)
        {
            if (i < last)
                width += AdvanceOf(_characters[i]);
            size = MathF.Max(size, _characters[i].Size);
        }
        if (last > start)
            width -= _style.LetterSpacing * Scale;
        _lines.Add((start, end, width, (size > 0f ? size : _style.Size) * Scale));
    }

    private bool IsWordAt(int i) => LineBreaks.BetweenWords(_characters[i - 1].Rune, _characters[i].Rune);

    private bool CanBreakBefore(int i) => LineBreaks.Between(_characters[i - 1].Rune, _characters[i].Rune);

    private float HeightOf(int lines)
    {
        var height = 0f;
        for (var i = 0; i < lines; i++)
            height += _lines[i].Size * LineHeight * (i == 0 ? 1f : _style.LineSpacing);
        return height;
    }

    private bool Fits()
    {
        if (_style.Box.Y > 0f && HeightOf(_lines.Count) > _style.Box.Y + 0.5f)
            return false;
        for (var i = 0; i < _lines.Count; i++)
            if (_lines[i].Width > _style.Box.X + 0.5f || _style.Wraps && BreaksWord(i))
                return false;
        return true;
    }

    private bool BreaksWord(int line)
    {
        var next = _lines[line].End;
        return next < Count && next > _lines[line].Start && _characters[next - 1].Rune != '\n' && line + 1 < _lines.Count
            && _lines[line + 1].Start == next && !CanBreakBefore(next);
    }

    /// <summary>Whether a left-aligned text leaves a word or two alone on its last line. Words that are still being written would jump if
    /// the lines changed, and whoever broke a text into lines wants them as they are.</summary>
    private bool EndsWithStub() => _style.Align == TextAlign.Left && !_style.IsWritten && !_grows && !_style.Text.Contains('\n')
        && _lines[^1].Width < _lines.Max(line => line.Width) * Stub;

    /// <summary>Lines read best when they are about equally long, so they get no more width than their number needs.</summary>
    private void Balance()
    {
        var lines = _lines.Count;
        var (low, high) = (0f, _style.Box.X);
        for (var i = 0; i < 7; i++)
        {
            var width = (low + high) / 2f;
            Break(width);
            if (_lines.Count == lines && Fits())
                high = width;
            else
                low = width;
        }
        Break(high);
    }

    /// <summary>Finds the largest size that fits, to within a fiftieth. Text that is too long even at the smallest size is cut
    /// off.</summary>
    private void Shrink()
    {
        var (low, high) = (_style.MinSize / _style.Size, 1f);
        for (var i = 0; i < 7; i++)
        {
            Scale = (low + high) / 2f;
            Break();
            if (Fits())
                low = Scale;
            else
                high = Scale;
        }
        Scale = low;
        Break();
        IsCut = !Fits();
        if (IsCut)
            Cut();
    }

    private void Cut()
    {
        var lines = _lines.Count;
        while (lines > 1 && _style.Box.Y > 0f && HeightOf(lines) > _style.Box.Y + 0.5f)
            lines--;
        var (start, end, width, _) = _lines[lines - 1];
        if (lines == _lines.Count && width <= _style.Box.X + 0.5f)
            return;
        var dots = (_style.IsBold ? _style.Font.Bold : _style.Font.Regular).Find('…');
        var room = _style.Box.X - (dots.Advance * _characters[start].Size + _style.LetterSpacing) * Scale;
        width = 0f;
        for (var i = start; i < end; i++)
            width += AdvanceOf(_characters[i]);
        while (end > start + 1 && (width > room || _characters[end - 1].Rune == ' '))
            width -= AdvanceOf(_characters[--end]);
        Count = end;
        var last = _characters[Math.Max(start, end - 1)];
        Add(last.Index, '…', last.Size, last.Color, _style.IsBold, last.Link);
        Break();
    }

    private void Place()
    {
        var (height, widest) = (HeightOf(_lines.Count), 0f);
        var top = _style.Anchor switch
        {
            TextAnchor.Top => 0f,
            TextAnchor.Bottom => height - _style.Box.Y,
            _ => (height - _style.Box.Y) / 2f,
        };
        for (var l = 0; l < _lines.Count; l++)
        {
            var (start, end, width, size) = _lines[l];
            widest = MathF.Max(widest, width);
            var x = _style.Align switch
            {
                TextAlign.Left => 0f,
                TextAlign.Right => _style.Box.X - width,
                _ => (_style.Box.X - width) / 2f,
            };
            top -= l == 0 ? 0f : size * LineHeight * (_style.LineSpacing - 1f);
            var baseline = top - size * Ascent;
            top -= size * LineHeight;
            for (var i = start; i < end; i++)
            {
                ref var c = ref _characters[i];
                (c.Line, c.Position, c.Advance) = (l, new Vector2(x, baseline), AdvanceOf(c));
                x += c.Advance;
            }
        }
        Size = new Vector2(widest, height);
    }
}
