using System.Diagnostics;
using Vellaro.Match3;
using Vellaro.Match3.Services;
using Vellaro.Test;
using Vellaro.Tools;

namespace Vellaro.Tests;

/// <summary>The tools that only developer builds contain, set up by their own templates.</summary>
public sealed class DebugToolsTests : IDisposable
{
    private readonly TestFolder _folder = new();
    private readonly TestView _view = new();

    public DebugToolsTests() => TestContent.Open();

    public void Dispose()
    {
        VLDebug.Init(VLLogLevel.Verbose);
        (Time.Scale, Orrin.App.TargetFrameRate) = (1f, Time.StepsPerSecond);
        SignalBus.OnPreItemCreate = null;
        _view.Dispose();
        _folder.Dispose();
    }

    [Fact]
    public void Pace_and_frame_rate_are_limited_to_valid_values()
    {
        var tools = Show("DebugTools/Tools.prefab");
        Assert.False(tools.ActiveSelf);
        tools.SetActive(true);
        foreach (var (pace, frames, scale, rate) in new[] { ("3", "144", 3f, 144), ("0", "0", 1f, 30), ("11", "200", 1f, 30), ("fast", "", 1f, 30), ("-1", "60", 1f, 60) })
        {
            Press(tools, "bar/speed");
            Assert.True(tools.Find("settings")!.ActiveSelf);
            Write(tools, "settings/window/pace/line", pace);
            Write(tools, "settings/window/frames/line", frames);
            Press(tools, "settings/window/ok");
            Assert.Equal((pace, scale, rate), (pace, Time.Scale, Orrin.App.TargetFrameRate));
        }
        Assert.False(tools.Find("bar/speed")!.ActiveSelf);
        EngineObject.DestroyNow(tools);
    }

    [Fact]
    public void A_saved_entry_address_is_shown_and_used()
    {
        Preferences.SetString(TestServerEditView.TestDoorServerKey, "http://elsewhere/entry");
        var editor = Show("DebugTools/TestServerEditView.prefab");
        Assert.Equal("http://elsewhere/entry", editor.Find("window/address/line")!.GetComponent<InputField>()!.Text);
        Press(editor, "window/close");
        GameLoop.Steps(2);
        Assert.False(editor.Alive());
        Preferences.SetString(TestServerEditView.TestDoorServerKey, "");
        Assert.Equal("", TestServerEditView.GetDoorServer());
    }

    [Fact]
    public void New_pieces_get_the_kind_chosen_by_the_developer()
    {
        var test = new SceneObject("drop").AddComponent<TestDropItem>();
        (test.IType, test.CType) = (ItemType.Bomb, ColorType.Color3);
        new SceneObject("button", test.Transform).AddComponent<Button>();
        GameLoop.Steps(2);
        var (type, colour, direction) = (ItemType.NormalColor, ColorType.Color1, Direction.Up);
        test.Object.GetComponentInChildren<Button>(true)!.Click();
        SignalBus.OnPreItemCreate!(null!, ref type, ref colour, ref direction);
        Assert.Equal((ItemType.Bomb, ColorType.Color3, Direction.Up), (type, colour, direction));
        EngineObject.DestroyNow(test.Object);
    }

    [Theory]
    [InlineData(60, 95, 90)]
    [InlineData(60, 69, 60)]
    [InlineData(290, 400, 400)]
    [InlineData(300, 400, 300)]
    public void Trophy_steps_are_logged_once(int last, int cups, int kept)
    {
        PersistentService.Instance.SavePlayerLogMaxCup(last);
        new TestLogResult().OnClick(cups);
        Assert.Equal(kept, PersistentService.Instance.LoadPlayerLogMaxCup());
    }

    [Fact]
    public void A_simulated_video_succeeds_or_fails_by_the_button_pressed()
    {
        var (ads, heard) = (ADSimulator.Instance, "");
        ads.OnRewardComplete += () => heard += "watched ";
        ads.OnRewardClose += () => heard += "closed ";
        foreach (var end in new[] { "reward/failure", "reward/success" })
        {
            ads.ShowReward("here");
            Press(ads.Object, end);
        }
        Assert.Equal("closed watched closed ", heard);
        Assert.False(ads.Object.Find("mask")!.ActiveSelf);
        EngineObject.DestroyNow(ads.Object);
    }

    /// <summary>The program for players is built from different files than this one.</summary>
    [Fact]
    public void Release_builds_leave_out_the_developers_tools()
    {
        var project = Path.Combine(Repository.Root, "src/Vellaro/Vellaro.csproj");
        using var build = Process.Start(new ProcessStartInfo("dotnet", ["msbuild", project, "-getItem:Compile", "-p:Configuration=Release"]) { RedirectStandardOutput = true })!;
        var files = build.StandardOutput.ReadToEnd();
        Assert.Contains("ThinkingDataManager.cs", files);
        Assert.DoesNotContain("DebugTools", files);
    }

    private static SceneObject Show(string template)
    {
        var shown = Templates.Instantiate(Assets.Load<SceneObject>(template)!);
        GameLoop.Steps(2);
        return shown;
    }

    private static void Press(SceneObject panel, string path) => panel.Find(path)!.GetComponent<Button>()!.Click();
    private static void Write(SceneObject panel, string path, string text) => panel.Find(path)!.GetComponent<InputField>()!.Text = text;
}
