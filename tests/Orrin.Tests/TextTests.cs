namespace Orrin.Tests;

public class TextTests
{
    private static Label Make(TestView view, string text, float width = 400f, float height = 200f)
    {
        var label = view.Add("text", size: new Vector2(width, height)).Object.AddComponent<Label>();
        (label.Text, label.FontSize) = (text, 40f);
        return label;
    }

    private static string[] Lines(Label label) =>
        [.. label.Characters.ToArray().GroupBy(c => c.Line).Select(l => string.Concat(l.Select(c => char.ConvertFromUtf32(c.Rune))).Trim())];

    [Theory]
    [InlineData("one two three four five six", "one two three four|five six")]
    [InlineData("one\ntwo", "one|two")]
    [InlineData("Donaudampfschifffahrtsgesellschaft", "Donaudampfschifff|ahrtsgesellschaft")]
    [InlineData("消除三个相同的方块。得分", "消除三个相同的方|块。得分")]
    [InlineData("消除三个相同方块。得分", "消除三个相同方|块。得分")]
    [InlineData("新しいピースが落ちてくる。", "新しいピースが|落ちてくる。")]
    public void Long_texts_break_where_readers_expect_it(string text, string lines)
    {
        using var view = new TestView();
        var label = Make(view, text, text[0] > 'z' ? 325f : 400f);
        label.Align = TextAlign.Left;
        Assert.Equal(lines.Split('|'), Lines(label));
    }

    [Theory]
    [InlineData("one two three four five six", "one two three|four five six")]
    [InlineData("one two three four five\nsix", "one two three|four five|six")]
    [InlineData("Donaudampfschifffahrt", "Donaudampfschifff|ahrt")]
    public void Centred_lines_are_about_equally_long(string text, string lines)
    {
        using var view = new TestView();
        Assert.Equal(lines.Split('|'), Lines(Make(view, text)));
    }

    [Fact]
    public void No_word_stays_alone_on_the_last_line_unless_the_lines_belong_to_somebody()
    {
        using var view = new TestView();
        var label = Make(view, "one two three four five");
        label.Align = TextAlign.Left;
        Assert.Equal(["one two three", "four five"], Lines(label));

        // Somebody writes it.
        label.Text = "one two three four";
        Assert.Single(Lines(label));
        label.Text += " five";
        Assert.Equal(["one two three four", "five"], Lines(label));

        label.Text = "one\ntwo three four five six";
        Assert.Equal(["one", "two three four five", "six"], Lines(label));

        var field = label.Object.AddComponent<InputField>();
        (field.Label, field.Wraps) = (label, true);
        field.Text = "one two three four five";
        Assert.Equal(["one two three four", "five"], Lines(label));
    }

    [Fact]
    public void Tags_change_the_style_take_no_room_and_have_no_effect_in_players_texts()
    {
        using var view = new TestView();
        var label = Make(view, "a<color=#ff0000>b<size=50%>c</size></color>d <x> 1<2");
        var characters = label.Characters.ToArray();
        Assert.Equal("abcd <x> 1<2", string.Concat(characters.Select(c => (char)c.Rune)));
        Assert.Equal([null, Color.Parse("#ff0000"), Color.Parse("#ff0000"), null], characters.Take(4).Select(c => c.Color));
        Assert.Equal([40f, 40f, 20f, 40f], characters.Take(4).Select(c => c.Size));
        Assert.Equal(label.Text.IndexOf('d'), characters[3].Index);

        label.Text = RichText.Escape("<color=#ff0000>me</color>");
        Assert.Equal("<color=#ff0000>me</color>", string.Concat(label.Characters.ToArray().Where(c => c.IsVisible).Select(c => (char)c.Rune)));
    }

    /// <summary>The first is a character that no font has.</summary>
    [Theory]
    [InlineData("\U0010FFFD", true)]
    [InlineData("\u200D", false)]
    public void A_character_that_cannot_be_shown_leaves_a_mark(string text, bool isSeen)
    {
        using var view = new TestView();
        Assert.Equal(isSeen, Make(view, text).Characters[0].Glyph != 0);
    }

    [Fact]
    public void A_link_over_two_lines_has_two_boxes_and_is_found_in_both()
    {
        using var view = new TestView();
        var label = Make(view, "Go to <a href=https://a.b/c>the very large shop</a> now");
        GameLoop.Step();
        Assert.Equal(["https://a.b/c"], label.Links);
        var boxes = label.LinkBoxes(0).ToArray();
        Assert.Equal(2, boxes.Length);
        Assert.All(boxes, b => Assert.Equal(0, label.LinkAt(label.Transform.ToWorldPoint(new Vector3(b.X + b.Width / 2f, b.Y + b.Height / 2f, 0f)))));
        Assert.Equal(-1, label.LinkAt(label.Transform.ToWorldPoint(new Vector3(boxes[0].X - 30f, boxes[0].Y + 20f, 0f))));
    }

    [Theory]
    [InlineData("Play", 1f, false)]
    [InlineData("A caption that is too long", 0.5f, false)]
    [InlineData("A caption that will never ever fit into this box, whatever its size may be, however hard the small box may try", 0.4f, true)]
    public void Texts_shrink_to_their_box_before_they_are_cut(string text, float leastScale, bool isCut)
    {
        using var view = new TestView();
        var label = Make(view, text, 220f, 60f);
        label.MinFontSize = 16f;
        var last = label.Characters[^1];
        Assert.InRange(last.Advance / (last.Size * 0.1f), 1f, 20f);
        Assert.True(label.TextSize.X <= 221f && label.TextSize.Y <= 61f, $"{label.TextSize}");
        Assert.Equal((isCut, isCut), (last.Rune == '…', label.IsCut));
        Assert.InRange(label.TextSize.Y / label.LineCount / 50f, leastScale, 1f);
    }

    [Fact]
    public void A_text_of_only_tags_can_be_laid_out_in_a_box_of_negative_size()
    {
        using var view = new TestView();
        var label = Make(view, "<b></b>", -20f, 10f);
        label.MinFontSize = 10f;
        Assert.Equal(0, label.Characters.Length);
    }

    [Theory]
    [InlineData("LANG=de_DE.UTF-8", "de-DE")]
    [InlineData("LANG=en_US.UTF-8 LC_MESSAGES=fr_FR", "fr-FR")]
    [InlineData("LANG=en_US.UTF-8 LC_MESSAGES=fr_FR LC_ALL=de_AT@euro", "de-AT")]
    [InlineData("LC_ALL= LANG=zh_TW.UTF-8", "zh-TW")]
    [InlineData("LANG=C.UTF-8", "")]
    [InlineData("LANG=POSIX", "")]
    [InlineData("", "")]
    public void The_language_is_the_one_that_other_programs_speak(string settings, string language)
    {
        var variables = settings.Split(' ').Select(s => s.Split('=')).ToDictionary(s => s[0], s => s.ElementAtOrDefault(1));
        Assert.Equal(language, SystemLanguage.Of(variables.GetValueOrDefault));
    }
}
