using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>The lights around a wheel: they blink, run while it turns, and flash when it has stopped.</summary>
public class UISpinLightView : MonoBase
{
    private const float BlinkSeconds = 0.3f, FadeSeconds = 1f, RunSeconds = 0.3f, PauseSeconds = 0.2f, TickSeconds = 0.5f;
    private const int Corners = 4;

    [Field] public List<Image> SpinLight = [];
    [Field] public Color DefColor = Color.White;

    public Sequence? LightNormalSequence;

    /// <summary>The last light that flashed, and the last one that ran past.</summary>
    public Tween? Light, Light1;

    private readonly List<Tween> _fades = [];
    private Routine? _ctLighrRot;
    private int _ticks;

    public override void Init()
    {
        DefColor = DefColor with { A = 0f };
        ShowAll(DefColor);
        LightNormalType();
    }

    /// <summary>Every other light, alternating.</summary>
    public void LightNormalType()
    {
        Calm();
        LightNormalSequence = Sequence.Create();
        foreach (var (i, light) in SpinLight.Index())
            LightNormalSequence.Insert(0, i % 2 == 1 ? Fade(light, 1f, 0f, BlinkSeconds) : Fade(light, 0f, 1f, BlinkSeconds));
        LightNormalSequence.SetLoops(-1, true).BindTo(Object);
    }

    public void LighrRotTypes()
    {
        Calm();
        ShowAll(DefColor);
        _ctLighrRot = StartRoutine(Run());
    }

    public void StopRot()
    {
        _ctLighrRot?.Stop();
        _ctLighrRot = null;
    }

    /// <summary>The lights slow down with the wheel: four at a time, moving one place with each tick.</summary>
    public void Tick()
    {
        if (_ctLighrRot != null || SpinLight.Count == 0)
            return;
        _ticks++;
        _fades.RemoveAll(fade => !fade.IsActive);
        for (var i = 0; i < Corners; i++)
            _fades.Add(Fade(SpinLight[(_ticks + i * SpinLight.Count / Corners) % SpinLight.Count], 1f, 0f, TickSeconds));
    }

    public void DrawPrize()
    {
        Calm();
        ShowAll(Color.White);
        foreach (var light in SpinLight)
            _fades.Add(Light = Fade(light, 1f, 0f, FadeSeconds).SetLoops(2));
        TansyTools.Instance.DOLateExec(2f * FadeSeconds + PauseSeconds, Object, LightNormalType);
    }

    public override void Close()
    {
        Calm();
        base.Close();
    }

    private static Tween Fade(Image light, float from, float to, float seconds) =>
        Tween.Value(from, to, seconds, alpha => light.Color = Color.White with { A = alpha }).BindTo(light.Object);

    private void ShowAll(Color colour)
    {
        foreach (var light in SpinLight)
        {
            light.Object.SetActive(true);
            light.Color = colour;
        }
    }

    private void Calm()
    {
        LightNormalSequence?.Kill();
        StopRot();
        _fades.ForEach(fade => fade.Kill());
        _fades.Clear();
    }

    /// <summary>Runs from the last light to the first, over and over.</summary>
    private IEnumerator Run()
    {
        while (SpinLight.Count > 0)
            for (var i = SpinLight.Count - 1; i >= 0; i--)
            {
                _fades.RemoveAll(fade => !fade.IsActive);
                _fades.Add(Light1 = Fade(SpinLight[i], 1f, 0f, FadeSeconds));
                for (var left = Time.ToSteps(RunSeconds); left > 0; left--)
                    yield return null;
            }
    }
}
