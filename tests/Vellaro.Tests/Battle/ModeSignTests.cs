using Vellaro.Match3;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Views;
using static Vellaro.Tests.Battle.BattleScreen;

namespace Vellaro.Tests.Battle;

/// <summary>How the screen shows the rules of a battle.</summary>
public sealed class ModeSignTests : IDisposable
{
    private BattleScreen? _screen;

    public void Dispose() => _screen?.Dispose();

    private static string Texts(string path) => string.Join(" ", Find(path).GetComponentsInChildren<Label>().Select(label => label.Text));

    [Fact]
    public void Each_column_shows_its_multiplier_above_it()
    {
        _screen = new BattleScreen(cast: "mode=430");
        var markers = Find("mode/columns/row").GetComponentsInChildren<UIModeMultipleArrow>();
        Assert.Equal([-456, -304, -152, 0, 152, 304, 456], markers.Select(marker => (int)MathF.Round(marker.Transform.LocalPosition.X)));
        SignalBus.OnModeColumnMultipleUpdate!([1, 2, 12]);
        Assert.Equal("x1 x2 x10 x1 x1 x1 x1", Texts("mode/columns/row"));
    }

    [Theory]
    [InlineData("mode=413", "prices", "2 5 4")]
    [InlineData("mode=429", "prices", "3 3 3")]
    [InlineData("mode=421", "prices", "2")]
    [InlineData("mode=409", "steps", "x1 x2 x3 x4")]
    [InlineData("mode=412", "steps", "x1 x1 x1 x2")]
    [InlineData("mode=418", "colours", "x1 x2 x3")]
    [InlineData("element=501", "steps", "")]
    public void The_strip_between_the_perks_shows_what_the_rule_counts(string rule, string strip, string expected)
    {
        _screen = new BattleScreen(cast: rule);
        Assert.Equal(expected, Texts("mode/strip/" + strip));
    }

    [Fact]
    public void Pressing_a_badge_explains_its_rule_for_three_seconds()
    {
        _screen = new BattleScreen(cast: "mode=409 element=507");
        Find("mode/second").GetComponent<Button>()!.Click();
        Assert.StartsWith("Double square", TextOf("mode/bubble/text"));
        Pass(3.1);
        Assert.False(Find("mode/bubble").ActiveSelf);
    }

    [Fact]
    public void A_pointer_that_rests_on_a_badge_does_not_keep_the_board_covered()
    {
        _screen = new BattleScreen(cast: "mode=409");
        var badge = Find("mode/first").GetComponent<Button>()!;
        badge.OnPointer(PointerSignal.Enter, default!);
        Pass(0.5);
        Assert.True(Find("mode/bubble").ActiveSelf);
        Pass(3.5);
        Assert.False(Find("mode/bubble").ActiveSelf);
    }

    /// <summary>A swipe moves the piece and explains nothing.</summary>
    [Theory]
    [InlineData(11, 1, 3, "The first hit")]
    [InlineData(13, 1, 1, "The first hit")]
    [InlineData(18, 3, 3, "Bone")]
    [InlineData(19, 3, 3, "Sound waves")]
    [InlineData(20, 2, 2, "Dust")]
    [InlineData(21, 1, 3, "Paw print")]
    public void Pressing_a_cover_explains_it(int level, int x, int y, string words)
    {
        _screen = new BattleScreen(cast: $"level={level}");
        var cell = Controller.LevelPresenter.GridPresenter[x, y]!;
        Tap(cell.Position);
        Pass(0.5);
        Assert.StartsWith(words, TextOf("mode/bubble/text"));
        Pass(3);
        Drag(cell.Position, cell.Up!.Position);
        Pass(0.5);
        Assert.False(Find("mode/bubble").ActiveSelf);
    }

    /// <summary>Three lean 7 degrees apart; more of them share 30 degrees, up to a maximum number.</summary>
    [Theory]
    [InlineData(1, new float[] { 0 })]
    [InlineData(3, new float[] { 7, 0, -7 })]
    [InlineData(12, new float[] { 15, 10.71f, 6.43f, 2.14f, -2.14f, -6.43f, -10.71f, -15 })]
    public void Several_cards_are_spread_like_a_fan(int count, float[] degrees)
    {
        var card = new SceneObject("card", ui: true);
        card.AddComponent<UICardView>();
        var fan = new SceneObject("fan", ui: true).AddComponent<UIMultipleCardView>();
        typeof(UIMultipleCardView).GetField("_cardViewPrefab", System.Reflection.BindingFlags.NonPublic | System.Reflection.BindingFlags.Instance)!.SetValue(fan, card);
        typeof(UIMultipleCardView).GetField("_panel", System.Reflection.BindingFlags.NonPublic | System.Reflection.BindingFlags.Instance)!.SetValue(fan, fan.Transform);
        fan.Init(new CardConfig { id = 110 }, new Vector3(1, 2, 0), count, showTip: false, tipScale: 1, bottomCount: false, maxCount: 8);
        var copies = fan.Transform.Children;
        Assert.Equal(degrees, copies.Select(copy => MathF.Round(copy.LocalEuler.Z, 2)));
        // They lie on a circle, with the upright one highest.
        Assert.All(copies, copy => Assert.Equal(1.2f, Vector3.Distance(copy.Position, new Vector3(1, 0.8f, 0)), 0.001f));
        EngineObject.DestroyNow(fan.Object);
        EngineObject.DestroyNow(card);
    }
}
