using Vellaro.Match3.Views;

namespace Vellaro.Tests;

public sealed class SnapPagesTests : IDisposable
{
    private readonly TestView _view = new();
    private readonly List<int> _log = [];

    public void Dispose() => _view.Dispose();

    private UIInfoPageController Pages(int count)
    {
        var frame = _view.Add("pages", size: new Vector2(600f, 600f));
        frame.Object.AddComponent<Image>();
        var row = _view.Add("row", parent: frame);
        (row.AnchorMin, row.AnchorMax, row.Pivot) = (Vector2.Zero, Vector2.UnitY, new Vector2(0f, 0.5f));
        for (var i = 0; i < count; i++)
            _view.Add($"{i}", size: new Vector2(600f, 600f), parent: row);
        var scroll = frame.Object.AddComponent<Orrin.ScrollView>();
        (scroll.Content, scroll.Horizontal, scroll.Vertical) = (row, true, false);
        var pages = frame.Object.AddComponent<UIInfoPageController>();
        (pages.contentY, pages.OnPageChanged) = (0f, _log.Add);
        pages.Init();
        return pages;
    }

    /// <summary>Slowly past the middle of a page, a quick flick that does not get that far, and one beyond the last page.</summary>
    [Theory]
    [InlineData(0, -400f, 60, 1)]
    [InlineData(0, -100f, 60, 0)]
    [InlineData(1, -150f, 3, 2)]
    [InlineData(1, 150f, 3, 0)]
    [InlineData(4, -150f, 3, 4)]
    public void A_drag_snaps_to_the_nearest_page_and_a_flick_turns_one(int from, float way, int steps, int expected)
    {
        var pages = Pages(5);
        Assert.Equal([0f, 0.25f, 0.5f, 0.75f, 1f], pages.pagePosList);
        pages.ForcePageTo(from);
        for (var i = 0; i <= steps; i++)
            TestView.Down(way * i / steps, 0f);
        TestView.Up(way, 0f);
        GameLoop.Steps(20);
        Assert.Equal(expected, pages.currentPageIndex);
        Assert.Equal(expected / 4f, pages.scrollRect!.NormalizedPosition.X, 2);
    }

    [Fact]
    public void A_single_page_cannot_be_turned()
    {
        var pages = Pages(1);
        pages.ToNextPage();
        pages.PageTo(-1);
        Assert.Equal([0f], pages.pagePosList);
        Assert.Equal([0], _log);
    }
}
