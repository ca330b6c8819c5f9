using Vellaro.Match3;
using static Vellaro.Tests.Battle.BattleScreen;

namespace Vellaro.Tests.Battle;

/// <summary>The emotes that the two sides send each other.</summary>
public sealed class EmoteTests : IDisposable
{
    private const int Picture = 902;
    private const int Words = 911;

    private readonly BattleScreen _screen = new();

    private static SceneObject Choice => Find("foot/emotes/choice");
    private static string Said(string side) => Find("foot/emotes/" + side).GetComponentInChildren<Label>()?.Text ?? "";

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void Only_one_emote_is_sent_at_a_time()
    {
        Assert.False(Find("foot/emotes/own").ActiveSelf);
        Press("open");
        Choice.Find("texts")!.Transform.GetChild(0).Object.GetComponent<Button>()!.Click();
        Assert.Equal(("Good luck!", false), (Said("own"), Choice.ActiveSelf));
        Press("open");
        Choice.Find("texts")!.Transform.GetChild(1).Object.GetComponent<Button>()!.Click();
        Assert.Equal([(Words, 1)], Controller.LevelPresenter.BattleStoredData.UserExpressionDict!.Select(p => (p.Key, p.Value)));
        Pass(3);
        Assert.False(Find("foot/emotes/own").ActiveSelf);
    }

    [Fact]
    public void Emotes_of_the_other_side_are_shown_until_muted()
    {
        Net.OnExpression!(-5);
        Assert.False(Find("foot/emotes/other").ActiveSelf);
        Net.OnExpression(Picture);
        Net.OnExpression(Words);
        GameLoop.Step();
        Assert.Equal((true, "Good luck!", 1), (Find("foot/emotes/other").ActiveSelf, Said("other"), Find("foot/emotes/other").Transform.ChildCount));
        Pass(3);
        Press("open");
        Press("choice/forbid");
        Net.OnExpression(Picture);
        Assert.False(Find("foot/emotes/other").ActiveSelf);
        Press("choice/allow");
        Net.OnExpression(Picture);
        Assert.True(Find("foot/emotes/other").ActiveSelf);
    }

    /// <summary>The open emote menu covers the board.</summary>
    [Fact]
    public void Presses_on_the_emote_menu_do_not_reach_the_board()
    {
        var touched = new List<string>();
        InputManager.Instance!.OnDown = cell => touched.Add(cell.Name);
        var piece = Camera.Main!.WorldToScreen(Controller.LevelPresenter.GridPresenter.ExistingCells[^1].Position);
        Press("open");
        Tap(piece);
        Assert.Empty(touched);
        Press("away");
        Tap(piece);
        Assert.Single(touched);
    }

    private static void Press(string path) => Find("foot/emotes/" + path).GetComponent<Button>()!.Click();
}
