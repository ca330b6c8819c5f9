using Vellaro.Tools;
using ZEPHEngine.Lua;

namespace Vellaro.Tests.App;

public sealed class SceneTests : IDisposable
{
    private readonly SceneObject _host = new("Host");

    public SceneTests()
    {
        TestContent.Open();
        LuaEnvManager.CreateInstance();
        _host.AddComponent<CoroutineHelper>();
    }

    public void Dispose()
    {
        foreach (var scene in Scenes.All.Where(s => s.Name == "MainPage").ToArray())
            Scenes.Unload(scene);
        EngineObject.DestroyNow(_host);
        LuaEnvManager.DestroyInstance();
        VLSceneManager.CurSceneName = "MainLoading";
    }

    private static void Load(string target, string original)
    {
        var isThere = false;
        VLSceneManager.LoadScene(target, original, () => isThere = true);
        Assert.True(GameLoop.StepUntil(() => isThere, 20));
    }

    [Fact]
    public void A_scene_can_reload_itself_and_stays_if_the_next_one_is_missing()
    {
        Load("MainPage", "");
        var first = Scenes.Active;
        Load("MainPage", "MainPage");
        Assert.False(first.IsLoaded);
        Assert.Equal("MainPage", Assert.Single(Scenes.All, s => s.Name == "MainPage").Name);

        VLSceneManager.LoadScene("Nowhere", "MainPage", () => Assert.Fail("there is no such scene"));
        GameLoop.Steps(10);
        Assert.Equal((false, "MainPage"), (VLSceneManager.IsLoadingScene, VLSceneManager.CurSceneName));
        Assert.Single(Scenes.All, s => s.Name == "MainPage");
    }
}
