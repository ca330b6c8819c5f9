using Vellaro.Match3.UI;
using Vellaro.Tools;

namespace Vellaro.Tests;

public sealed class TextToolsTests : IDisposable
{
    private readonly SceneObject _root = new("texts", ui: true);

    public TextToolsTests() => _root.AddComponent<Canvas>();

    public void Dispose() => EngineObject.DestroyNow(_root);

    private T Write<T>(string text) where T : Label, new()
    {
        var label = new SceneObject("text", _root.Transform, ui: true).AddComponent<T>();
        label.Rect!.SizeDelta = new Vector2(900f, 200f);
        label.Text = text;
        return label;
    }

    private static void Press(Vector3 world)
    {
        foreach (var isDown in new[] { false, true, false })
        {
            Pointer.Feed(View.WorldToScreen(world), isDown);
            GameLoop.Step();
        }
    }

    [Fact]
    public void Only_links_to_web_addresses_are_opened()
    {
        var (opened, log) = (new List<string>(), new List<string>());
        var browser = Orrin.App.Browser;
        Orrin.App.Browser = page =>
        {
            opened.Add(page.AbsoluteUri);
            return true;
        };
        var text = Write<TextHyperlink>("Go to <a href=https://shop.test/><color=#ff0000>the shop</color></a> or <a href=file:///etc/passwd>not</a>");
        text.OnClickHyperLink = log.Add;
        var links = text.InitHyperlinkInfo();
        Assert.Equal([(4, 12, "https://shop.test/"), (13, 16, "file:///etc/passwd")], links.Select(l => (l.StartIndex, l.EndIndex, l.Name)));
        foreach (var box in links.Select(l => Assert.Single(l.BoxList)).Append(new RectF(400f, 90f, 0f, 0f)))
            Press(text.Transform.ToWorldPoint(new Vector3(box.X + box.Width / 2f, box.Y + box.Height / 2f, 0f)));
        Orrin.App.Browser = browser;
        Assert.Equal(["https://shop.test/", "file:///etc/passwd", ""], log);
        Assert.Equal(["https://shop.test/"], opened);
    }

    [Fact]
    public void Pressing_a_link_reports_its_id()
    {
        var (log, text) = (new List<string>(), Write<Label>("Number <link=number><color=#ff0000>100001</color></link>, or <link=other>this</link>"));
        text.Object.AddComponent<OpenHyperLink>().OnClickLink = log.Add;
        foreach (var box in new[] { text.LinkBoxes(1).Single(), new RectF(-400f, 0f, 0f, 0f), text.LinkBoxes(0).Single() })
            Press(text.Transform.ToWorldPoint(new Vector3(box.X + box.Width / 2f, box.Y + box.Height / 2f, 0f)));
        Assert.Equal(["other", "number"], log);
    }

    [Fact]
    public void A_curved_text_stays_curved_when_it_changes()
    {
        var text = Write<Label>("MMMMM");
        text.Object.AddComponent<CurveRichText>();
        GameLoop.Steps(3);
        Assert.Equal(0f, text.Poses[2].Offset.Y, 1f);
        Assert.InRange(text.Poses[1].Offset.Y, 10f, 20f);
        Assert.True(text.Poses[0].Angle > 0f && text.Poses[4].Angle < 0f);
        text.Text = "";
        GameLoop.Steps(3);
        text.Text = "WWWWWWW";
        GameLoop.Steps(3);
        Assert.InRange(text.Poses[1].Offset.Y, 10f, 20f);
    }

    [Fact]
    public void A_name_has_its_tiers_look_only_while_the_tier_lasts()
    {
        var name = Write<Label>("Ann");
        name.Color = Color.White;
        var effect = name.Object.AddComponent<TextEffect>();
        var tier = name.Object.AddComponent<UIUserNameEffect>();
        tier.SetVIP(3);
        Assert.Equal((new Color(0f, 0f, 1f), true), (name.Color, effect.Enabled));
        tier.SetVIP(0);
        GameLoop.Steps(2);
        Assert.Equal((Color.White, false), (name.Color, effect.Enabled));
    }

    [Fact]
    public void A_new_fall_keeps_the_speed_and_ends_with_its_object()
    {
        var thing = new SceneObject("thing", _root.Transform).Transform;
        var ends = 0;
        VLTween.StartAMoving(thing, new Vector3(0f, -1000f, 0f), -100f);
        GameLoop.Steps(60);
        Assert.Equal(-50f, thing.Position.Y, 2f);
        VLTween.StartAMoving(thing, new Vector3(0f, -100f, 0f), 0f, null, () => ends++);
        GameLoop.Steps(15);
        Assert.Equal(-75f, thing.Position.Y, 3f);
        GameLoop.Steps(60);
        Assert.Equal(1, ends);
        VLTween.StartAMoving(thing, new Vector3(0f, -1000f, 0f), -100f, null, () => ends++);
        EngineObject.DestroyNow(thing.Object);
        GameLoop.Steps(300);
        Assert.Equal(1, ends);
    }

    [Fact]
    public void Figures_circle_a_quarter_apart_and_report_the_end_once()
    {
        var ring = new SceneObject("ring", _root.Transform);
        var figures = Enumerable.Range(0, 4).Select(i => new SceneObject($"{i}", ring.Transform).AddComponent<Match3.Tools.CircleView>()).ToArray();
        var manager = ring.AddComponent<Match3.Tools.CircleManager>();
        manager.StartRotating(2f);
        GameLoop.Steps(31);
        Assert.All([(0, 2f, 0.9f), (1, 0f, 0.6f), (2, -2f, 0.9f), (3, 0f, 1.2f)], expected =>
        {
            var (i, x, scale) = expected;
            Assert.Equal((x, scale), (MathF.Round(figures[i].Transform.LocalPosition.X), MathF.Round(figures[i].Transform.LocalScale.X, 1)));
        });
        EngineObject.DestroyNow(figures[3].Object);
        var ends = 0;
        Assert.Equal(0.25f, manager.StopRotating(() => ends++));
        GameLoop.Steps(30);
        Assert.Equal(1, ends);
    }

    [Fact]
    public void The_kits_sums_stay_within_bounds_and_its_random_places_differ()
    {
        Assert.Equal([10, 0, int.MaxValue], new[] { TansyGames.ZoGameSDK.MathTools.SafeAdd(5, 7, 10),
            TansyGames.ZoGameSDK.MathTools.SafeReduce(5, 7, 0), TansyGames.ZoGameSDK.MathTools.SafeAdd(int.MaxValue, 1) });
        Assert.Equal([0, 1, 2, 2, 0], new[] { 0f, 3f, 9.5f, 10f, -1f }.Select(v => TansyGames.ZoGameSDK.RandomTools.GetIndexByValue(v, [3, 5, 10])));
        Assert.Equal([1, 2, 3], TansyGames.ZoGameSDK.RandomTools.GetRandomIndexes([0, 4, 1, 9], 3).Order());
        Assert.Equal(new() { [1] = 5, [3] = 4 }, TansyGames.ZoGameSDK.ParseTools.ArrayToDict("1,2;3,4;x,1;1,5"));
    }
}
