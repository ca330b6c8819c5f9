using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>The hand in lessons: shows a repeated swipe, or a tap.</summary>
public class HintView : Component
{
    [Field] private ClipPlayer? _anim;

    private Routine? _ctShowSlide;

    public void Init() => Object.SetActive(false);
    public void Open() => Object.SetActive(true);
    public void SetAngle(float angle) => Transform.LocalEuler = new Vector3(0f, 0f, angle);

    public void ShowSlide(Vector3 from, Vector3 to)
    {
        Transform.Position = from;
        ShowSlide(from, to, 1f);
    }

    public void ShowSlide(Vector3 from, Vector3 to, float duration)
    {
        _ctShowSlide?.Stop();
        // The object is inactive until the first gesture, so the routine must run regardless.
        _ctShowSlide = Routines.Start(IEShowSlide(from, to, duration), Object, false);
    }

    public void ShowClick(Vector3 pos) => ShowAt(pos, "Click");
    public void ShowClick2(Vector3 pos) => ShowAt(pos, "MoveUp");
    public void ShowClickTipAnimation() => _anim.OrNone()?.Play("Click");
    public void ShowClick2TipAnimation() => _anim.OrNone()?.Play("MoveUp");

    public void StopHint()
    {
        if (!_anim.Alive())
            return;
        _ctShowSlide?.Stop();
        Object.SetActive(false);
    }

    protected override void OnDestroyed() => _ctShowSlide?.Stop();

    private void ShowAt(Vector3 pos, string clip)
    {
        _ctShowSlide?.Stop();
        Object.SetActive(true);
        Transform.Position = pos;
        _anim.OrNone()?.Play(clip);
    }

    private IEnumerator IEShowSlide(Vector3 from, Vector3 to, float first)
    {
        yield return Wait.Seconds(first);
        Object.SetActive(true);
        while (_anim.Alive())
        {
            Transform.Position = from;
            _anim.Play("Press");
            yield return Wait.Seconds(0.25);
            Transform.MoveTo(to, 0.8).SetEase(Ease.InOutQuad);
            yield return Wait.Seconds(0.8);
            _anim.Play("Leave");
            yield return Wait.Seconds(2.25);
        }
    }
}
