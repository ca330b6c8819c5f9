using Vellaro.Match3;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Managers;
using Vellaro.Match3.Services;
using Vellaro.Match3.Types;
using Vellaro.Match3.Views;
using ZEPHEngine.Lua;
using static Vellaro.Match3.Types.TutorialTrack;
using static Vellaro.Match3.Types.TutorialType;
using Pointer = Orrin.Pointer;

namespace Vellaro.Tests;

/// <summary>The overlay that darkens a screen while one thing on it is explained, and the player's progress.</summary>
public sealed class LessonOverlayTests : IDisposable
{
    private static readonly Vector2 Middle = new(270f, 480f), Corner = new(20f, 940f);
    private readonly Scene _before = Scenes.Active;
    private readonly Scene _scene = Scenes.Create("Lessons");
    private readonly SceneObject _screen;
    private readonly UIRect _button;
    private int _presses;

    private static TutorialManager Manager => TutorialManager.Instance;

    public LessonOverlayTests()
    {
        TestContent.Open();
        Scenes.SetActive(_scene);
        LuaEnvManager.CreateInstance().SwitchLoaderToGameStage(() => { });
        Screen.SetSize(540, 960);
        _screen = new SceneObject("screen", ui: true);
        _screen.AddComponent<Canvas>();
        (_button, _) = (Place("button", Vector2.Zero), Place("other", new Vector2(-500f, 920f)));
        HttpService.Instance.LoginResult = null;
        PersistentService.Instance.SaveTutorialData(new TutorialParams());
        Manager.ResetSingleton();
        Manager.Init(new SceneObject("hand").Transform);
    }

    public void Dispose()
    {
        Manager.Clear();
        TutorialManager.OnHideTutorialPrevToNext = null;
        Manager.ResetSingleton();
        Scenes.SetActive(_before);
        Scenes.Unload(_scene);
        LuaEnvManager.DestroyInstance();
    }

    [Fact]
    public void Only_the_highlighted_area_can_be_pressed_until_the_overlay_closes()
    {
        Manager.ShowTutorialView(_button, _screen.Transform, _button, false, Vector3.Zero);
        GameLoop.Steps(60);
        Press(Corner);
        Assert.Equal(0, _presses);
        Press(Middle);
        Assert.Equal(1, _presses);
        var hole = _screen.GetComponentInChildren<RectShaderController>()!.Material!;
        Assert.Equal(210f / 1080f, hole.GetFloat("_Width"), 1e-4f);
        Assert.Equal(105f / 1080f, hole.GetFloat("_Height"), 1e-4f);
        Assert.Equal(new Vector4(0.5f, 0.5f, 0f, 0f), hole.GetVector("_Center"));

        TutorialManager.OnHideTutorial!();
        Press(Corner);
        Assert.Equal((2, false), (_presses, Manager.IsShowing));
    }

    [Fact]
    public void Skipping_a_lesson_saves_its_step_first()
    {
        Manager.ShowTutorialView(_button, _screen.Transform, _button, false, Vector3.Zero);
        Manager.ShowJumpTutorial(Shop, ShopDailySpecialAll);
        var kept = -1;
        TutorialManager.OnHideTutorial = () => kept = Manager.GetProgress(Shop);
        _screen.GetComponentInChildren<UITutorialClickView>()!.Object.Find("skip")!.GetComponent<Button>()!.Click();
        Assert.Equal(2, kept);
    }

    [Fact]
    public void Lesson_steps_only_move_forward_and_start_once()
    {
        var begun = new List<TutorialType>();
        TutorialManager.OnTutorialStart = (step, _) => begun.Add(step);
        Manager.SaveTutorialProgress(Shop, ShopDailySpecialFree);
        Manager.SaveTutorialProgress(Shop, ShopScrollTo);
        Assert.Equal(3, Manager.GetProgress(Shop));
        foreach (var (track, step) in new[] { (Shop, ShopScrollTo), (Shop, ShopClickSetting), (Perks, PerksBombBtn), (Ladder, ShopClickSetting), (ForceChangePerks, ClickPerkesbtn) })
            Manager.ShowNextTutorial(track, step, null);
        Assert.Equal([ShopClickSetting, ClickPerkesbtn], begun);
        Assert.True(Manager.IsTutorialDone(Team, TeamTabBtn));
        Assert.False(Manager.IsTutorialDone(Ladder, LadderRewardStart));
        Manager.enabled = false;
        Assert.True(Manager.IsTutorialDone(Ladder, LadderRewardStart));
    }

    /// <summary>The bubble hangs below its arrow or stands above it.</summary>
    [Theory]
    [InlineData(Direction.Down, 0.5f, -0.1f)]
    [InlineData(Direction.RightUp, 0.5f, 1.1f)]
    [InlineData(Direction.Left, 0f, 0.5f)]
    [InlineData(Direction.Right, 1f, 0.5f)]
    public void A_bubble_stands_on_the_other_side_of_its_arrow(Direction arrow, float x, float y)
    {
        Manager.ShowTutorialView(null, _screen.Transform, null, false, Vector3.Zero);
        Manager.ShowDialogPop(new Vector2(5f, 2f), "Here!", arrow, 1f, true);
        GameLoop.Steps(30);
        var bubble = _screen.GetComponentInChildren<UITutorialDialogPop>()!;
        Assert.Equal((new Vector2(x, y), new Vector3(1f, 2f, 0f)), (bubble.Rect!.Pivot, Vector3.Round(bubble.Transform.Position * 100f) / 100f));
    }

    private UIRect Place(string name, Vector2 at)
    {
        var o = new SceneObject(name, _screen.Transform, ui: true);
        (o.Rect!.AnchoredPosition, o.Rect.Size) = (at, new Vector2(200f, 100f));
        o.AddComponent<Image>().Color = Color.White;
        o.AddComponent<Button>().Clicked += () => _presses++;
        return o.Rect;
    }

    private static void Press(Vector2 at)
    {
        foreach (var isDown in new[] { false, true, false, false })
        {
            Pointer.Feed(at, isDown);
            GameLoop.Step();
        }
    }
}
