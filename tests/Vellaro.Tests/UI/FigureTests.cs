using Vellaro.Match3.Views;
using Vellaro.Tools;

namespace Vellaro.Tests;

/// <summary>Figures in the interface and the world, controlled by animation names.</summary>
public sealed class FigureTests : IDisposable
{
    private readonly SceneObject _object = new("figure", ui: true);
    private readonly Figure _figure;

    public FigureTests()
    {
        _figure = _object.AddComponent<Figure>();
        _figure.Clips = new ClipSet("clips", new[] { "idle", "walk", "fall", "cheer_2" }.Select(name => new Clip(name, 0.5f, false, "", [], [])));
    }

    public void Dispose() => EngineObject.DestroyNow(_object);

    [Theory]
    [InlineData("walk", "idle")]
    [InlineData("fall", "fall")]
    public void Some_animations_return_to_idle_by_themselves(string move, string after)
    {
        var role = _object.AddComponent<RoleSpineGraphic>();
        Assert.Equal("idle", _figure.Current());
        role.PlayAnim(move, false);
        GameLoop.Steps(20);
        Assert.Equal(move, _figure.Current());
        GameLoop.Steps(20);
        Assert.Equal(after, _figure.Current());
    }

    /// <summary>The requested animation still plays; those queued after it do not.</summary>
    [Fact]
    public void Clearing_an_animation_removes_the_queued_ones()
    {
        var spine = Expression(("cheer", "cheer_2", 1.5f), ("fall", "", 2f));
        spine.PlayAnim("cheer", false);
        spine.AddAnim("fall", false, 0f);
        spine.ClearAnim();
        GameLoop.Steps(2);
        Assert.Equal("cheer_2", _figure.Current());
        GameLoop.Steps(60);
        Assert.Equal("cheer_2", _figure.Current());
        spine.AddAnim("fall", false, 0f);
        GameLoop.Steps(60);
        Assert.Equal("fall", _figure.Current());
    }

    [Theory]
    [InlineData("cheer", 1.5f)]
    [InlineData("fall", 2f)]
    [InlineData("sing", 0f)]
    public void An_animations_length_is_found_by_either_of_its_names(string name, float seconds) =>
        Assert.Equal(seconds, Expression(("cheer", "cheer_2", 1.5f), ("fall", "", 2f)).GetDuration(name));

    [Fact]
    public void Requesting_an_unknown_animation_changes_nothing()
    {
        var spine = Expression();
        spine.PlayAnim("walk", true);
        GameLoop.Steps(2);
        spine.PlayAnim("sing", true);
        GameLoop.Steps(2);
        Assert.Equal("walk", _figure.Current());
    }

    private UIExpressionSpine Expression(params (string Name, string Own, float Seconds)[] pairs)
    {
        var spine = _object.AddComponent<UIExpressionSpine>();
        Set("_spine", _figure);
        Set("m_spineAnimationPairs", pairs.Select(p => new SpineAnimationDurationPair { Name = p.Name, uniformName = p.Own, Duration = p.Seconds }).ToList());
        Set("m_defaultAnimation", "idle");
        GameLoop.Step();
        return spine;

        void Set(string name, object value) =>
            typeof(UIExpressionSpine).GetField(name, System.Reflection.BindingFlags.Instance | System.Reflection.BindingFlags.NonPublic)!.SetValue(spine, value);
    }
}
