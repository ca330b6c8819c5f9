using Vellaro.Match3;
using Vellaro.Match3.Managers;
using Vellaro.Match3.Views;
using static Vellaro.Tests.Battle.BattleScreen;

namespace Vellaro.Tests.Battle;

/// <summary>The two cards that face each other at the end.</summary>
public sealed class MatchOverTests : IDisposable
{
    private const int Own = 110;
    private const int Other = 106;

    private readonly BattleScreen _screen = new();
    private readonly UIMatchOverTip _tip;
    private int _results;

    public MatchOverTests()
    {
        SignalBus.OnOpenResult = () => _results++;
        _tip = Add<UIMatchOverTip>("tip", Hud.Transform);
        _tip._continue = Add<Button>("continue", _tip.Transform);
        (_tip._selfColorPartical, _tip._optColorPartical) = (Lights(), Lights());
        _tip._selfCardIcon_1 = Add<Image>("icon", _tip.Transform);
        _tip.Init();
    }

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void The_losers_light_goes_out_and_then_a_tap_opens_the_result()
    {
        Assert.False(_tip.Object.ActiveSelf);
        _tip.ShowMatchOverTip(Own, 0, Other, 0, false);
        Assert.Equal(ConfigResourceLoader.Instance.GetCardConfig(Own)!.icon, _tip._selfCardIcon_1!.Sprite!.Name);
        Pass(0.9);
        _tip._continue!.Click();
        Assert.Equal((0, false, false), (_results, Lit(_tip._selfColorPartical), Lit(_tip._optColorPartical)));
        Pass(0.5);
        Assert.Equal((true, true), (Lit(_tip._selfColorPartical), Lit(_tip._optColorPartical)));
        _tip._continue.Click();
        _tip._continue.Click();
        Assert.Equal((1, false), (_results, _tip._continue.Object.ActiveSelf));
        Pass(1.5);
        Assert.Equal((false, true), (Lit(_tip._selfColorPartical), Lit(_tip._optColorPartical)));
    }

    [Fact]
    public void Closing_the_final_cards_early_does_not_open_the_result()
    {
        _tip.ShowMatchOverTip(Own, 0, Other, 0, true);
        Pass(1.5);
        _tip.Close();
        Pass(10);
        Assert.Equal(0, _results);
    }

    private static bool Lit(SceneObject[] lights) => lights.Any(l => l.ActiveSelf);
    private static T Add<T>(string name, Transform parent) where T : Component => new SceneObject(name, parent, ui: true).AddComponent<T>();

    private SceneObject[] Lights() => [.. Enumerable.Range(0, 5).Select(i =>
    {
        var light = new SceneObject($"light{i}", _tip.Transform, ui: true);
        light.SetActive(false);
        return light;
    })];
}
