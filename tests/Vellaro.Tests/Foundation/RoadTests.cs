using Vellaro.Match3;
using Vellaro.Tools;

namespace Vellaro.Tests;

public sealed class RoadTests : IDisposable
{
    private readonly CreateRoad _road = new SceneObject("road").AddComponent<CreateRoad>();

    public void Dispose() => EngineObject.DestroyNow(_road.Object);

    private string Lay(params (int X, int Y)[] points)
    {
        _road.SelectWayPoints([.. points.Select(p => new IntV2(p.X, p.Y))]);
        _road.CreatePath();
        return string.Join(' ', _road.GetResultPoints().Select(p => $"{p.X}{p.Y}"));
    }

    [Fact]
    public void The_road_is_the_same_on_every_device_and_never_crosses_itself()
    {
        Assert.Equal("03 13 23 33 43 53 63", Lay());
        var way = Lay((2, 5), (4, 1), (3, 6), (1, 0));
        Assert.Equal(PathState.Success, _road.CurState);
        Assert.Equal(way, Lay((2, 5), (4, 1), (3, 6), (1, 0)));
        var tiles = way.Split(' ');
        Assert.Equal(("03", "63"), (tiles[0], tiles[^1]));
        Assert.All(["25", "41", "36", "10"], p => Assert.Contains(p, tiles));
        // A tile only repeats where two stretches meet, and then immediately.
        Assert.All(tiles.Distinct(), p => Assert.InRange(Array.LastIndexOf(tiles, p) - Array.IndexOf(tiles, p), 0, 1));
        for (var i = 1; i < tiles.Length; i++)
            Assert.InRange(Math.Abs(tiles[i][0] - tiles[i - 1][0]) + Math.Abs(tiles[i][1] - tiles[i - 1][1]), 0, 1);
    }

    [Fact]
    public void A_road_without_a_way_out_fails()
    {
        Assert.Equal("", Lay([.. Enumerable.Range(0, 49).Select(i => (i % 7, i / 7))]));
        Assert.Equal(PathState.Failed, _road.CurState);
    }
}
