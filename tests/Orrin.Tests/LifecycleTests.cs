namespace Orrin.Tests;

public class LifecycleTests
{
    private static readonly List<string> Calls = [];

    private sealed class Probe : Component
    {
        protected override void OnCreated() => Tell("created");
        protected override void OnEnabled() => Tell("enabled");
        protected override void OnStarted() => Tell("started");
        protected override void OnUpdate() => Tell("update");
        protected override void OnLateUpdate() => Tell("late");
        protected override void OnDisabled() => Tell("disabled");
        protected override void OnDestroyed() => Tell("destroyed");
        private void Tell(string what) => Calls.Add($"{Name} {what}");
    }

    private sealed class Thrower : Component
    {
        protected override void OnUpdate() => throw new InvalidOperationException("on purpose");
    }

    private static string Taken()
    {
        var text = string.Join(", ", Calls);
        Calls.Clear();
        return text;
    }

    [Fact]
    public void Life_cycle_callbacks_run_in_their_fixed_order()
    {
        Taken();
        var o = new SceneObject("a");
        o.AddComponent<Probe>();
        Assert.Equal("a created, a enabled", Taken());
        GameLoop.Step();
        Assert.Equal("a started, a update, a late", Taken());
        o.SetActive(false);
        GameLoop.Step();
        o.SetActive(true);
        GameLoop.Step();
        Assert.Equal("a disabled, a enabled, a update, a late", Taken());
        EngineObject.Destroy(o);
        Assert.True(o.Alive());
        GameLoop.Step();
        Assert.Equal("a update, a late, a disabled, a destroyed", Taken());
        Assert.False(o.Alive());
        Assert.Equal("a", o.Name);
    }

    [Fact]
    public void An_object_below_an_inactive_one_is_created_when_the_whole_branch_is_active()
    {
        Taken();
        var parent = new SceneObject("parent", active: false);
        var child = new SceneObject("child", parent.Transform);
        child.AddComponent<Probe>();
        Assert.Equal("", Taken());
        parent.SetActive(true);
        Assert.Equal("child created, child enabled", Taken());
        EngineObject.DestroyNow(parent);
        Assert.Equal("child disabled, child destroyed", Taken());
        Assert.False(child.Alive());
    }

    [Fact]
    public void A_component_that_throws_does_not_stop_the_others()
    {
        Taken();
        var bad = new SceneObject("bad");
        bad.AddComponent<Thrower>();
        var good = new SceneObject("good");
        good.AddComponent<Probe>();
        GameLoop.Step();
        Assert.Contains("good update", Taken());
        EngineObject.DestroyNow(bad);
        EngineObject.DestroyNow(good);
        Taken();
    }

    [Fact]
    public void Kept_objects_survive_their_scene()
    {
        var scene = Scenes.Create("first");
        var stays = new SceneObject("stays", scene: scene);
        var goes = new SceneObject("goes", scene: scene);
        stays.KeepAcrossScenes();
        Scenes.Unload(scene);
        Assert.True(stays.Alive());
        Assert.False(goes.Alive());
        EngineObject.DestroyNow(stays);
    }

    [Fact]
    public void A_new_parent_keeps_the_world_position_only_when_asked()
    {
        var parent = new SceneObject("parent");
        parent.Transform.Position = new Vector3(10f, 0f, 0f);
        parent.Transform.LocalScale = new Vector3(2f);
        parent.Transform.LocalEuler = new Vector3(0f, 0f, 90f);
        var child = new SceneObject("child");
        child.Transform.Position = new Vector3(10f, 4f, 0f);
        child.Transform.SetParent(parent.Transform);
        Assert.Equal(2f, child.Transform.LocalPosition.X, 4);
        Assert.Equal(4f, child.Transform.Position.Y, 4);
        child.Transform.SetParent(null);
        child.Transform.SetParent(parent.Transform, false);
        Assert.Equal(new Vector3(10f, 4f, 0f), Round(child.Transform.LocalPosition));
        EngineObject.DestroyNow(parent);
    }

    [Fact]
    public void Interface_rectangles_follow_their_parents_size()
    {
        var canvas = new SceneObject("canvas", ui: true);
        canvas.Rect!.Size = new Vector2(1000f, 2000f);
        var panel = new SceneObject("panel", canvas.Transform, ui: true).Rect!;
        panel.Stretch(left: 100f, bottom: 50f, right: 100f, top: 150f);
        Assert.Equal(new Vector2(800f, 1800f), panel.Size);
        Assert.Equal(-50f, panel.LocalPosition.Y);
        var corner = new SceneObject("corner", panel, ui: true).Rect!;
        (corner.AnchorMin, corner.AnchorMax, corner.Pivot) = (Vector2.One, Vector2.One, Vector2.One);
        corner.Size = new Vector2(10f, 20f);
        Assert.Equal(new Vector3(400f, 850f, 0f), corner.Position);
        canvas.Rect.Size = new Vector2(2000f, 2000f);
        Assert.Equal(900f, corner.Position.X);
        Assert.True(corner.Contains(new Vector3(895f, 840f, 0f)));
        EngineObject.DestroyNow(canvas);
    }

    private static Vector3 Round(Vector3 v) => new(MathF.Round(v.X, 3), MathF.Round(v.Y, 3), MathF.Round(v.Z, 3));

    [Fact]
    public void A_pooled_object_comes_back_in_its_own_size()
    {
        var (template, parent) = (new SceneObject("template"), new SceneObject("parent"));
        template.Transform.LocalScale = new Vector3(3f);
        parent.Transform.LocalScale = new Vector3(2f);
        var pool = SpawnPool.Create("test");
        var first = pool.Spawn(template, Vector3.One, default, parent.Transform);
        var size = first.Transform.Scale;
        pool.Despawn(first.Transform);
        var again = pool.Spawn(template, Vector3.One, default, parent.Transform);
        Assert.Same(first, again);
        Assert.Equal((size, Vector3.One), (again.Transform.Scale, again.Transform.Position));
        SpawnPool.DestroyAll();
    }
}
