/*
 * Checks the interface: how its units relate to the world, how groups place their children, and
 * how input fields take focus and text. TestView supplies a canvas; a test adds elements, changes
 * them or feeds keys, and runs GameLoop.Step before it looks. Keys and the focus are shared by all
 * tests, so those that feed keys end with an empty Feed, and a field still focused is unfocused.
 */
namespace Orrin.Tests;

public class InterfaceTests
{
    /// <summary>100 interface units are one world unit in every window, as long as the camera shows the board's full width.</summary>
    [Theory]
    [InlineData(540, 960, 1080f, 1920f)]
    [InlineData(1080, 2400, 1080f, 2400f)]
    [InlineData(1600, 900, 3413.333f, 1920f)]
    public void A_hundred_interface_units_are_one_world_unit_in_every_window(int width, int height, float unitsWide, float unitsHigh)
    {
        using var view = new TestView(width, height);
        var camera = new SceneObject("camera").AddComponent<Camera>();
        camera.Size = View.FitHalfHeight;
        camera.Transform.Position = new Vector3(3f, 0f, -10f);
        GameLoop.Step();
        // The window shows at least 1080 by 1920 units. At 1600 by 900 the height is the tighter
        // side, so the scale is 900 / 1920 and the width 1600 / 0.46875 = 3413.333.
        var rect = view.Add("corner");
        (rect.AnchorMin, rect.AnchorMax) = (Vector2.One, Vector2.One);
        Assert.Equal(unitsWide, view.Canvas.Rect!.Width, 0.1f);
        Assert.Equal(unitsHigh, view.Canvas.Rect.Height, 0.1f);
        // Half the width, divided by 100 units, to the right of the camera at 3: the canvas moves
        // along with the camera.
        Assert.Equal(3f + unitsWide / 200f, rect.Position.X, 0.001f);
        Assert.Equal(unitsHigh / 200f, rect.Position.Y, 0.001f);
        Assert.Equal(new Vector2(width, height), camera.WorldToScreen(rect.Position));
    }

    [Fact]
    public void Groups_and_fitters_follow_their_content_and_leave_moved_children_alone()
    {
        using var view = new TestView();
        var list = view.Add("list", size: new Vector2(400f, 50f));
        var group = list.Object.AddComponent<VerticalGroup>();
        (group.Spacing, group.Padding, group.SizesChildren, group.FillsAcross) = (new Vector2(0f, 10f), new Borders(20f, 5f, 20f, 15f), true, true);
        list.Object.AddComponent<ContentFitter>();
        var text = view.Add("text", parent: list).Object.AddComponent<Label>();
        (text.Text, text.FontSize) = ("short", 40f);
        var box = view.Add("box", size: new Vector2(100f, 100f), parent: list);
        // A hidden child takes neither height nor spacing, so the sums below know nothing of it.
        view.Add("hidden", parent: list).Object.SetActive(false);

        Layout.RebuildNow(list);
        // Padding above, one line of text, spacing, box and padding below, 180 in all. Borders go
        // left, bottom, right, top.
        Assert.Equal(15f + 50f + 10f + 100f + 5f, list.Height, 0.01f);
        // FillsAcross widens the box from 100 to the 400 of the list less 20 on either side.
        Assert.Equal(360f, box.Width, 0.01f);
        Assert.Equal(list.Min.Y + 5f + 50f, box.LocalPosition.Y, 0.01f);

        text.Text = "a text that needs a second line";
        GameLoop.Step();
        Assert.Equal(15f + 100f + 10f + 100f + 5f, list.Height, 0.01f);

        // A game may move a child to animate it. As no content changes here, the group has no
        // reason to lay out again and must not pull it back.
        box.AnchoredPosition += new Vector2(70f, 0f);
        var moved = box.AnchoredPosition;
        GameLoop.Steps(3);
        Assert.Equal(moved, box.AnchoredPosition);
    }

    [Fact]
    public void A_grid_fills_rows_from_the_upper_left()
    {
        using var view = new TestView();
        var grid = view.Add("grid", size: new Vector2(330f, 300f));
        var group = grid.Object.AddComponent<GridGroup>();
        (group.CellSize, group.Spacing, group.Align) = (new Vector2(100f, 50f), new Vector2(10f, 20f), TextAlign.Left);
        // Three cells with two gaps take 320 of 330, and a fourth would need 430, so cells 3 and 4
        // form a second row.
        var cells = Enumerable.Range(0, 5).Select(i => view.Add($"{i}", parent: grid)).ToArray();
        GameLoop.Step();
        Assert.Equal(grid.Min.X + 50f, cells[0].LocalPosition.X, 0.01f);
        Assert.Equal(grid.Max.Y - 25f, cells[0].LocalPosition.Y, 0.01f);
        // One column to the right is 100 + 10, and one row down is 50 + 20.
        Assert.Equal(new Vector3(110f, -70f, 0f), cells[4].LocalPosition - cells[0].LocalPosition);
        Assert.Equal(120f, group.PreferredSize(0f).Y);

        group.Align = TextAlign.Center;
        GameLoop.Step();
        // The last row is centred by itself, at -55 and 55. Centring only the block as a whole
        // would leave its mean at -55.
        Assert.Equal(0f, (cells[3].LocalPosition.X + cells[4].LocalPosition.X) / 2f, 0.01f);
    }

    [Fact]
    public void Hiding_an_input_field_ends_its_input()
    {
        using var view = new TestView();
        var field = view.Add("field").Object.AddComponent<InputField>();
        var ended = "";
        field.Ended += text => ended += text + ".";
        field.Focus();
        Keys.Feed([], "ab");
        GameLoop.Step();
        // Input ends at once, without a step, and Ended is raised a single time with the text so
        // far.
        field.Object.SetActive(false);
        Assert.Equal((false, false, "ab."), (field.IsFocused, InputField.IsAnyFocused, ended));
        field.Object.SetActive(true);
        // The field is visible again but has no focus, so this letter must not arrive.
        Keys.Feed([], "c");
        GameLoop.Step();
        Keys.Feed([]);
        Assert.Equal("ab", field.Text);
        field.Focus();
        Assert.True(field.IsFocused);
        field.Unfocus();
    }

    [Fact]
    public void A_field_that_is_focused_again_on_submit_takes_further_input()
    {
        using var view = new TestView();
        var field = view.Add("field").Object.AddComponent<InputField>();
        // Submitting ends the input, and this handler starts it again from within the event; the
        // focus must survive that, and the text must be kept.
        field.Submitted += _ => field.Focus();
        field.Focus();
        Keys.Feed([Key.Enter], "ab");
        GameLoop.Step();
        Keys.Feed([], "c");
        GameLoop.Step();
        Keys.Feed([]);
        Assert.Equal("abc", field.Text);
        field.Unfocus();
    }

    [Fact]
    public void The_key_that_opens_a_field_does_not_submit_it_and_tab_leaves_it()
    {
        using var view = new TestView();
        var field = view.Add("field").Object.AddComponent<InputField>();
        var submitted = 0;
        field.Submitted += _ => submitted++;
        var button = view.Add("button", new Vector2(0f, 300f)).Object;
        button.AddComponent<Image>();
        // The first Tab reaches this button and Enter clicks it, which focuses the field in the
        // same step. That Enter must not count as a submit for the field as well.
        button.AddComponent<Button>().Clicked += field.Focus;
        foreach (var key in new[] { Key.Tab, Key.Enter })
        {
            Keys.Feed([key]);
            GameLoop.Step();
        }
        Assert.Equal((true, 0), (field.IsFocused, submitted));
        // Tab gives up the focus without submitting, so the count stays 0.
        Keys.Feed([Key.Tab]);
        GameLoop.Step();
        Keys.Feed([]);
        Assert.Equal((false, 0), (field.IsFocused, submitted));
    }

    /// <summary>Others would see a name of these characters as nothing, or in the wrong order.</summary>
    [Fact]
    public void A_field_takes_only_characters_that_can_be_shown()
    {
        using var view = new TestView();
        var field = view.Add("field").Object.AddComponent<InputField>();
        field.Focus();
        // The Hebrew, Arabic and Thai letters and the emoji, which takes two chars in C#, are
        // dropped. The rest keeps its order, and ë and Ж show that more than plain ASCII passes.
        Keys.Feed([], "Zoëשלוםسلامไทย😀 Ж9");
        GameLoop.Step();
        Keys.Feed([]);
        Assert.Equal("Zoë Ж9", field.Text);
        field.Unfocus();
    }
}
