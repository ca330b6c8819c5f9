using TansyGames.ZoGameSDK.Rate;
using Vellaro.Match3;
using Vellaro.Match3.Managers;
using ZEPHEngine.Lua;

namespace Vellaro.Tests;

/// <summary>With the game's own template and script.</summary>
public sealed class PraiseTests : IDisposable
{
    private readonly TestFolder _folder = new();
    private readonly List<string> _notes = [];
    private readonly PraiseView _view;

    public PraiseTests()
    {
        TestContent.Open();
        var isReady = false;
        LuaEnvManager.CreateInstance().SwitchLoaderToGameStage(() => isReady = true);
        Assert.True(GameLoop.StepUntil(() => isReady, 10));
        SignalBus.OnLogEvents = (name, values) => _notes.Add($"{name} {values.GetValueOrDefault("words")}".Trim());
        _view = PraiseView.ShowView()!;
        GameLoop.Step();
    }

    public void Dispose()
    {
        SignalBus.OnLogEvents = null;
        EngineObject.DestroyNow(_view.Object);
        MobileTaskManager.Instance.Clear();
        LuaEnvManager.DestroyInstance();
        _folder.Dispose();
    }

    private void Press(string path) => _view.Object.Find(path)!.GetComponent<Button>()!.Click();
    private bool Shows(string path) => _view.Object.Find(path)!.ActiveInHierarchy;
    private string Lit(string page) => string.Concat(Enumerable.Range(1, 5).Where(i => Shows($"{page}/GameObject/{i}/lit")));

    [Fact]
    public void A_low_rating_leads_to_the_question_of_what_could_be_better()
    {
        Assert.Equal((false, "", 1), (Shows("bg/btn_1"), Lit("bg"), Preferences.GetInt("Zo_PraiseState")));
        Press("bg/GameObject/3");
        Assert.Equal((true, "123"), (Shows("bg/btn_1"), Lit("bg")));
        Press("bg/btn_1");
        Assert.Equal((false, "123"), (Shows("bg"), Lit("bg2")));
        Press("bg2/GameObject/4");
        _view.Object.Find("bg2/InputField")!.GetComponent<InputField>()!.Text = "More hats";
        Press("bg2/btn_1");
        GameLoop.Steps(20);
        Assert.False(_view.Alive());
        Assert.Equal(["praise More hats", "display"], _notes);
    }

    [Fact]
    public void Five_stars_and_the_back_key_close_it_at_once()
    {
        Press("bg/GameObject/5");
        Press("bg/btn_1");
        Assert.False(Shows("bg2"));
        Assert.False(MobileTaskManager.Instance.CloseTopViewWrapper());
        GameLoop.Steps(20);
        Assert.False(_view.Alive());
    }
}
