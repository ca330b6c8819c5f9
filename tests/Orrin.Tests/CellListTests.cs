/*
 * Checks that a CellList shows long lists through a few reused cells in a ScrollView. Make builds
 * frame, content and pattern cell; Show fills the list and notes the filled places in _filled,
 * which the tests compare with what scrolling should bring up. Changes take effect in game steps,
 * so the tests run GameLoop before they look.
 */
namespace Orrin.Tests;

public sealed class CellListTests : IDisposable
{
    private readonly TestView _view = new();
    private readonly List<int> _filled = [];

    public void Dispose() => _view.Dispose();

    /// <summary>A list of 600 by 400 with cells of 190 by 90.</summary>
    private (ScrollView Scroll, CellList List) Make(int lanes, bool isSideways = false)
    {
        var frame = _view.Add("frame", size: new Vector2(600f, 400f));
        var scroll = frame.Object.AddComponent<ScrollView>();
        (scroll.Horizontal, scroll.Vertical) = (isSideways, !isSideways);
        var content = _view.Add("content", size: new Vector2(600f, 400f), parent: frame);
        content.AnchorMin = content.AnchorMax = content.Pivot = Vector2.UnitY;
        scroll.Content = content;
        _view.Add("cell", size: new Vector2(190f, 90f), parent: content);
        var list = content.Object.AddComponent<CellList>();
        (list.Lanes, list.Spacing) = (lanes, new Vector2(10f, 10f));
        return (scroll, list);
    }

    private void Show(CellList list, int count) => list.Show(count, (cell, place) =>
    {
        cell.Name = $"{place}";
        _filled.Add(place);
    });

    /// <summary>
    /// Child 0 is the cell that Make added, which shows no place itself.
    /// </summary>
    private static int Cells(CellList list) => list.Transform.ChildCount - 1;

    /// <summary>
    /// Cells lie 200 apart across and 100 down. One lane has 4 full rows in view, and 6 leaves room
    /// for rows cut at the edges. With 0 lanes as many as fit are used, 3 in a width of 600, hence
    /// 18.
    /// </summary>
    [Theory]
    [InlineData(1, false, 6)]
    [InlineData(0, false, 18)]
    [InlineData(2, true, 10)]
    public void Two_hundred_cards_scroll_through_as_many_cells_as_can_be_seen(int lanes, bool isSideways, int most)
    {
        var (scroll, list) = Make(lanes, isSideways);
        Show(list, 200);
        // One lane is 19990 long, so 400 moves go about 49 at a time, less than a cell, and no
        // place is jumped over.
        for (var i = 0; i <= 400; i++)
        {
            scroll.NormalizedPosition = isSideways ? new Vector2(i / 400f, 0f) : new Vector2(0f, 1f - i / 400f);
            GameLoop.Step();
        }
        Assert.InRange(Cells(list), 1, most);
        Assert.Equal(Enumerable.Range(0, 200), _filled.Distinct().Order());
        Assert.Equal(200, _filled.Count);
        var last = list.CellAt(199)!;
        Assert.Equal("199", last.Name);
        var corner = scroll.Rect!.ToLocalPoint(last.Rect!.ToWorldPoint(new Vector3(last.Rect.Max.X, last.Rect.Min.Y, 0f)));
        Assert.Equal(isSideways ? 300f : -200f, isSideways ? corner.X : corner.Y, 0.1f);
    }

    [Fact]
    public void Showing_a_list_again_refills_only_cells_in_view_and_keeps_the_position()
    {
        var (scroll, list) = Make(1);
        Show(list, 50);
        list.ScrollTo(20);
        GameLoop.Step();
        var middle = list.CellAt(20)!.Rect!;
        Assert.Equal(0f, scroll.Rect!.ToLocalPoint(middle.Center).Y, 0.1f);
        _filled.Clear();
        Show(list, 49);
        GameLoop.Step();
        Assert.Equal(list.CellAt(20), middle.Object);
        Assert.InRange(_filled.Count, 4, 6);
        Show(list, 2);
        GameLoop.Steps(120);
        Assert.Equal(["0", "1"], Enumerable.Range(1, Cells(list)).Select(i => list.Transform.GetChild(i).Object)
            .Where(o => o.ActiveSelf).Select(o => o.Name).Order());
        // Two cells are shorter than the view, so the list must return to its top, where the first
        // centre lies at 200 - 45 = 155. Dividing by 155 makes two decimals a tolerance of about
        // one unit.
        Assert.Equal(1f, scroll.Rect.ToLocalPoint(list.CellAt(0)!.Rect!.Center).Y / 155f, 2);
    }
}
