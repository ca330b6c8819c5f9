using ZEPHEngine.Lua;
using ZEPHEngine.UI;

namespace Vellaro.Tests.LuaHost;

public class BinderTests : IDisposable
{
    private readonly ScriptGame _game = new();
    private readonly SceneObject _object = new("view", active: false);

    public BinderTests() => _game["Game/View"] = """
        local View = {}
        View.__index = View
        function View.new() return setmetatable({ preset = 1, cleared = 1 }, View) end
        for _, name in ipairs({ 'DoAwake', 'DoEnable', 'DoStart', 'DoDisable', 'DoDestroy', '__destroy' }) do
            View[name] = function(self) note(name) end
        end
        function View:Show(...) note('Show', select('#', ...), tostring((...))) end
        function View:Count(a) return self.count + (a or 0) end
        return View
        """;

    public void Dispose()
    {
        EngineObject.DestroyNow(_object);
        _game.Dispose();
    }

    private static LuaParam Param(string name, object? value) => LuaParam.Of(name, value);

    private sealed class View : LuaObjectBehaviour
    {
        public View() => m_Binder = new LuaBinder("Game/View") { paramValues = [Param("count", 3), Param("cleared", null)] };
        public List<LuaParamGroup> Groups => registParamGroups;
    }

    [Fact]
    public void A_view_passes_its_settings_and_life_cycle_to_its_script()
    {
        var child = new SceneObject("child", _object.Transform, active: false).AddComponent<View>();
        var view = _object.AddComponent<View>();
        view.GetRegistParams().AddRange([Param("child", child), Param("preset", null)]);
        view.Groups.Add(new LuaParamGroup { name = "all", paramList = [Param("a", "x"), Param("b", null), Param("c", true)] });
        view.InitBinder();
        Assert.Equal("", _game.TakeLog());
        _object.SetActive(true);
        GameLoop.Step();
        _object.SetActive(false);
        _object.SetActive(true);
        Assert.Equal("DoAwake,DoEnable,DoStart,DoDisable,DoEnable", _game.TakeLog());

        _game.Manager.Global!.Set("view", view.Table);
        Assert.Equal(true, _game.Run("""
            return view.gameObject == view.selfBehaviour.Object and view.transform == view.gameObject.Transform
                and view.count == 3 and view.cleared == nil and view.preset == 1 and view.child.count == 3
                and view.all[1] == 'x' and view.all[2] == nil and view.all[3] == true
            """));
        Assert.Equal((3, 5, 0), (view.CallFunc<int>("Count"), view.CallFunc<int, int>("Count", 2), view.CallFunc<int>("Missing")));
        Assert.Equal((3, -1), (view.GetLuaValue("count", -1), view.GetLuaValue("nothing", -1)));
        view.CallActionWith("Show", new object[] { 1, 2 });
        view.CallActionWith("Show", [Param("a", 1), Param("b", 2)]);
        view.CallAction("Show", "a", 2, 3f, true, 5L, 6, Suit.Two);
        Assert.Matches(@"^Show 2 1,Show 1 .*LuaParam\[\],Show 7 a$", _game.TakeLog());
    }

    private enum Suit
    {
        Two = 2,
    }

    [Fact]
    public void Releasing_one_script_instance_leaves_others_their_functions()
    {
        var views = new[] { new LuaScriptInstanceHelper(), new LuaScriptInstanceHelper() };
        foreach (var view in views)
            Assert.True(view.Init(null, "Game/View", null) && view.CallAction("Show"));
        views[0].Uninit();
        _game.TakeLog();
        Assert.True(views[1].CallAction("Show"));
        Assert.Equal("Show 0 nil", _game.TakeLog());
    }

    [Fact]
    public void A_script_is_released_even_if_its_DoDestroy_fails()
    {
        var view = _object.AddComponent<View>();
        _object.SetActive(true);
        _game.Manager.Global!.Set("view", view.Table);
        _game.Run("view.DoDestroy = function() error('no') end");
        EngineObject.DestroyNow(_object);
        Assert.Null(view.Table);
        Assert.Equal("DoAwake,DoEnable,DoDisable,__destroy", _game.TakeLog());
    }

    [Fact]
    public void Destroying_a_view_leaves_others_with_the_same_script_intact()
    {
        var (first, second) = (_object.AddComponent<View>(), new SceneObject("other").AddComponent<View>());
        first.InitBinder();
        Assert.Equal((3, 3), (first.CallFunc<int>("Count"), second.CallFunc<int>("Count")));
        EngineObject.DestroyNow(second.Object);
        Assert.Equal(3, first.CallFunc<int>("Count"));
    }

    private sealed class Skill : LuaScriptInstanceBehaviour
    {
        [Field] private int _power = 9;
        public int Open = 1;
        public int Power => IsLuaValid() ? GetLuaValue("_power", 0) : _power;
        public int Hits;

        public void Strike(int by)
        {
            if (!DoneByScript(by))
                Hits += by;
        }

        public void Heal(int by)
        {
            if (!DoneByScript(by))
                Hits -= by;
        }
    }

    /// <summary>The script doubles one operation and leaves the other alone.</summary>
    [Fact]
    public void A_script_that_calls_its_own_operation_runs_the_native_body()
    {
        _game["Game/Card/2"] = """
            return { new = function()
                return { Strike = function(self, by) self.selfBehaviour:Strike(by * 2) self.selfBehaviour:Heal(1) end }
            end }
            """;
        var skill = _object.AddComponent<Skill>();
        skill.LuaScriptPath = "Game/Card/2";
        _object.SetActive(true);
        skill.Strike(5);
        skill.Strike(1);
        Assert.Equal(10, skill.Hits);
    }

    [Fact]
    public void A_manager_creates_script_instances_with_marked_fields_and_releases_them()
    {
        _game["Sample/Launcher"] = """
            function CreateScriptInstanceByManager(manager, path) note('make', manager, path) return {} end
            function OnPostCreateScriptInstance(manager, one) note('made', one._power, one.configID, tostring(one.Open)) one._power = 10 end
            function DestroyScriptInstanceByManager(manager, one) note('unmake', manager) end
            return {}
            """;
        _game.Manager.Startup("Sample/Launcher", []);
        var skill = _object.AddComponent<Skill>();
        (skill.LuaManager, skill.LuaScriptPath) = ("CardManager", "Game/Card/1");
        skill.LuaConfig = new LuaConfigParam { IDInfo = Param("id", 77) };
        _object.SetActive(true);
        Assert.Equal(10, skill.Power);
        EngineObject.DestroyNow(_object);
        Assert.Equal("make CardManager Game/Card/1,made 9 77 nil,unmake CardManager", _game.TakeLog());
    }

    [Fact]
    public void Controls_call_script_functions()
    {
        var view = _object.AddComponent<View>();
        var button = _object.AddComponent<Button>();
        _object.AddComponent<LuaButtonHandler>().SetClickEventData(view, "Show");
        _object.SetActive(true);
        _game.TakeLog();
        button.Click();
        Assert.Equal("Show 0 nil", _game.TakeLog());
    }
}
