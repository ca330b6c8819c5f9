using Vellaro.Match3.Views;
using Vellaro.Tools;

namespace Vellaro.Tests;

public sealed class PageTests : IDisposable
{
    private readonly TestView _view = new();

    public void Dispose() => _view.Dispose();

    [Fact]
    public void Pages_slide_and_skip_to_their_places_and_are_as_large_as_the_canvas()
    {
        var row = _view.Add("row", size: new Vector2(5400f, 1920f));
        var panel = row.Object.AddComponent<MainPanel>();
        panel._presenterRtsfms = [.. Enumerable.Range(0, 5).Select(i => _view.Add($"{i}", parent: row))];
        GameLoop.Steps(2);
        Assert.Equal(new Vector2(1080f, 1920f), panel._presenterRtsfms[4]!.Size);
        var arrived = 0;
        panel.MovePageController(0, () => arrived++);
        GameLoop.Steps(10);
        Assert.InRange(row.LocalPosition.X, 1000f, 2159f);
        panel.SkipToPage(4);
        GameLoop.Steps(30);
        Assert.Equal((-2160f, 0), (row.LocalPosition.X, arrived));
        panel.MovePageController(2, () => arrived++);
        GameLoop.Steps(30);
        Assert.Equal((0f, 1), (row.LocalPosition.X, arrived));
    }

    [Theory]
    [InlineData(typeof(MainPanel))]
    [InlineData(typeof(PagePile))]
    public void Only_the_last_change_of_page_reports_its_end(Type kind)
    {
        var panel = (MainPanel)_view.Add("pages", size: new Vector2(5400f, 1920f)).Object.AddComponent(kind);
        if (panel is PagePile pile)
            pile._bar = _view.Add("bar").Object.AddComponent<UIHomeBottomView>();
        var arrived = "";
        panel.MovePageController(0, () => arrived += "shop ");
        GameLoop.Steps(10);
        panel.MovePageController(4, () => arrived += "team ");
        GameLoop.Steps(30);
        panel.MovePageController(0, () => arrived += "shop ");
        GameLoop.Steps(10);
        panel.SkipToPage(2);
        GameLoop.Steps(30);
        Assert.Equal("team ", arrived);
    }

    private CustomScrollRect Scroller(string name, bool isSideways, Transform? parent)
    {
        var frame = _view.Add(name, size: new Vector2(600f, 600f), parent: parent);
        frame.Object.AddComponent<Image>();
        frame.Object.SetActive(false);
        var scroll = frame.Object.AddComponent<CustomScrollRect>();
        (scroll.Horizontal, scroll.Vertical, scroll.IsElastic) = (isSideways, !isSideways, false);
        scroll.Content = _view.Add("content", size: new Vector2(2000f, 2000f), parent: frame);
        frame.Object.SetActive(true);
        return scroll;
    }

    [Theory]
    [InlineData(60f, 10f, true)]
    [InlineData(10f, 60f, false)]
    [InlineData(-36f, 40f, false)]
    public void A_drag_moves_the_scroll_view_of_its_own_way_only(float x, float y, bool movesInner)
    {
        var outer = Scroller("outer", false, null);
        var inner = Scroller("inner", true, outer.Content);
        var (outerThen, innerThen) = (outer.Content!.AnchoredPosition, inner.Content!.AnchoredPosition);
        for (var i = 0; i <= 4; i++)
            TestView.Down(x * i, y * i);
        TestView.Up(x * 4, y * 4);
        Assert.Equal((!movesInner, movesInner), (outer.Content.AnchoredPosition != outerThen, inner.Content.AnchoredPosition != innerThen));
    }

    [Theory]
    [InlineData(ScrollViewNevigation.Corner.Top, 0f, 300f)]
    [InlineData(ScrollViewNevigation.Corner.Bottom, 0f, -300f)]
    [InlineData(ScrollViewNevigation.Corner.Left, -300f, 0f)]
    [InlineData(ScrollViewNevigation.Corner.Center, 0f, 0f)]
    public void Scrolling_to_an_item_ignores_its_pivot(ScrollViewNevigation.Corner corner, float x, float y)
    {
        var scroll = Scroller("scroll", false, null);
        scroll.Horizontal = true;
        var item = _view.Add("item", new Vector2(120f, -90f), parent: scroll.Content);
        item.Pivot = new Vector2(0.2f, 1f);
        var ended = 0;
        ScrollViewNevigation.NevigateTo(scroll, item, 0.5f, Ease.Linear, () => ended++, Vector2.Zero, corner);
        GameLoop.Steps(31);
        var there = scroll.Transform.ToLocalPoint(ScrollViewNevigation.ConvertLocalPosToWorldPos(item, corner));
        Assert.Equal((x, y, 1), (MathF.Round(there.X), MathF.Round(there.Y), ended));
        ScrollViewNevigation.NevigateTo(scroll, item, 0.5f, Ease.Linear, () => ended++, Vector2.Zero, corner);
        Assert.Equal(2, ended);
    }
}
