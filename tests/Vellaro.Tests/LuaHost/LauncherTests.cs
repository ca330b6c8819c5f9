using Orrin.Lua;
using ZEPHEngine.Lua;
namespace Vellaro.Tests.LuaHost;

public class LauncherTests : IDisposable
{
    private readonly ScriptGame _game = new();

    public void Dispose() => _game.Dispose();

    private static int Tickers => Scenes.Kept.Roots.Count(r => r.Name == "Lua Env Behaviour");

    [Fact]
    public void The_script_game_starts_ticks_every_third_frame_and_ends()
    {
        _game["Sample/Launcher"] = """
            local M = {}
            function M.DoStart(app, entry)
                note('start', app, entry)
                M.DoUpdate = function(dt, unscaled) note('update', string.format('%.2f %.2f', dt, unscaled)) end
            end
            function M.DoLateUpdate() note('late') end
            function M.DoDestroy() note('end') end
            return M
            """;
        _game.Manager.Startup("Sample/Launcher", ["a", "b"]);
        _game.Manager.Startup("Sample/Launcher", ["c", "d"]);
        Assert.Equal("start a b", _game.TakeLog());
        Assert.Equal(1, Tickers);
        GameLoop.Steps(7);
        Assert.Equal("update 0.05 0.05,late,update 0.05 0.05,late", _game.TakeLog());
        _game.Manager.Shuntdown();
        GameLoop.Steps(3);
        Assert.Equal("end", _game.TakeLog());
        Assert.Equal(0, Tickers);
    }

    /// <summary>The views' scripts first, while everything that they may need is still there.</summary>
    [Fact]
    public void Scripts_can_save_when_the_program_ends()
    {
        var told = new List<string>();
        _game.Manager.Env!.Global.Set("tell", (Action<string>)told.Add);
        _game["Sample/Launcher"] = "return { DoDestroy = function() tell('launcher') error('broken') end }";
        _game["Sample/View"] = "return { new = function() return { DoDestroy = function(self) tell(self.gameObject.Name) end } end }";
        new SceneObject("GameLauncher").AddComponent<ZEPHEngine.Launcher>().Startup("Sample/Launcher", "", "");
        foreach (var name in (string[])["kept", "page"])
        {
            var view = new SceneObject(name, active: false);
            view.AddComponent<LuaObjectBehaviour>().GetBinder().scriptPath = "Sample/View";
            view.SetActive(true);
            if (name == "kept")
                view.KeepAcrossScenes();
        }
        Scenes.DestroyAll();
        Assert.Equal(["page", "kept", "launcher"], told);
        Assert.Null(LuaEnvManager.GetInstance());
    }

    [Theory]
    [InlineData("return 5")]
    [InlineData("error('broken')")]
    [InlineData("return { DoStart = function() error('broken') end }")]
    public void A_launcher_that_fails_can_be_started_again(string module)
    {
        _game["Sample/Launcher"] = module;
        Assert.ThrowsAny<Exception>(() => _game.Manager.Startup("Sample/Launcher", []));
        Assert.Equal((false, 0), (_game.Manager.IsRunning, Tickers));
        _game["Sample/Launcher2"] = "return {}";
        _game.Manager.Startup("Sample/Launcher2", []);
        Assert.True(_game.Manager.IsRunning);
    }

    [Fact]
    public void A_tick_that_fails_is_called_again_on_time()
    {
        _game["Sample/Launcher"] = "return { DoUpdate = function(dt) note(string.format('%.2f', dt)) error('x') end }";
        _game.Manager.Startup("Sample/Launcher", []);
        GameLoop.Steps(6);
        Assert.Equal("0.05,0.05", _game.TakeLog());
    }

    [Fact]
    public void Modules_are_returned_as_tables()
    {
        _game["A/Plain"] = "return { new = function(...) return { n = select('#', ...), last = select(-1, 0, ...) } end }";
        _game["A/Number"] = "return 3";
        _game["A/Global"] = "Global = { is = true }";
        var manager = _game.Manager;
        Assert.Null(manager.RequireAndGetLocalTable(""));
        Assert.Null(manager.RequireAndGetLocalTable("A/Number"));
        Assert.Throws<LuaException>(() => manager.RequireAndGetLocalTable("A/Missing"));
        Assert.Null(manager.RequireAndInstanceLocalTable("A/Missing"));
        Assert.True(manager.RequireAndGetGlobalTable("A/Global")!.Get<bool>("is"));
        Assert.Equal(0, manager.RequireAndInstanceLocalTable("A/Plain")!.Get<int>("n"));
        Assert.Equal((2, "b"), manager.RequireAndInstanceLocalTable("A/Plain", new object[] { 1, "b" }) is { } made
            ? (made.Get<int>("n"), made.Get<string>("last")) : default);
        LuaEnvManager.DestroyInstance();
        Assert.Throws<LuaEnvInvalidException>(() => manager.RequireAndGetLocalTable("A/Plain"));
    }

    [Fact]
    public void A_changed_module_runs_again_in_place()
    {
        _game["A/Live"] = "return { Say = function() return 'old' end }";
        _game.Run("live = require('A/Live')");
        _game["A/Live"] = "return { Say = function() return 'new' end }";
        _game.Run("package.reload('A/Live') package.reload('A/Never')");
        Assert.Equal("new", _game.Run("return live.Say()"));
        _game["A/Live"] = "return {";
        Assert.Throws<LuaException>(() => _game.Run("package.reload('A/Live')"));
        Assert.Equal("new", _game.Run("return require('A/Live').Say()"));
    }

    [Fact]
    public void Lists_can_be_converted_in_both_directions()
    {
        var list = ((LuaTable)_game.Run("return { 10, 20, 30 }")!).Cast<LuaList<int>>();
        list.Insert(0, 5);
        list.RemoveAt(3);
        list.Add(7);
        Assert.Equal([5, 10, 20, 7], list);
        Assert.Equal((2, -1, true, false), (list.IndexOf(20), list.IndexOf(30), list.Remove(20), list.Contains(20)));
        _game.Manager.Global!.Set("native", new List<string> { "a", "b" });
        Assert.Equal(true, _game.Run("return lualist_to_cs({ 1 }, 3) == nil and lualist_to_cs(3, nil) == nil"));
        Assert.Equal("a b 2", _game.Run("""
            local t, type = cslist_to_lua(native)
            local again = lualist_to_cs(t, type)
            return t[1] .. ' ' .. again[1] .. ' ' .. #again
            """));
    }
}
