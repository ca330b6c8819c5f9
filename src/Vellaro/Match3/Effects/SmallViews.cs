using System.Collections;

namespace Vellaro.Match3.Views;

/// The hand that shows a move: red for the opponent's, blue for a hint.
public class FingerView : MonoBase
{
    [Field] private Sprite? _blueHandSprite;
    [Field] private Sprite? _redHandSprite;
    [Field] private SpriteRenderer? _handSpriteRenderer;
    [Field] private ClipPlayer? _simpleAnim;

    private Sequence? _seqMove;
    private Ease _defaultEase = Ease.Linear;

    public void SetRedHand() => SetHand(_redHandSprite);
    public void SetBlueHand() => SetHand(_blueHandSprite);
    public void SetDefaultMoveEase(Ease ease) => _defaultEase = ease;

    public void Show(Vector3 pos)
    {
        Object.SetActive(true);
        _seqMove?.Kill();
        Transform.Position = pos;
        _simpleAnim.OrNone()?.Play("Fadein");
    }

    public void Hide()
    {
        Tween.Kill(Transform);
        _seqMove?.Kill();
        _simpleAnim.OrNone()?.Play("Fadeout");
    }

    public void Move(Vector3 toPos, float duration) => Transform.MoveTo(toPos, duration).SetEase(_defaultEase);

    public void LateMove(float delayMove, Vector3 toPos, float moveDuration, float delayComplete, Action? onStartMove, Action? onComplete)
    {
        _seqMove?.Kill();
        _seqMove = Sequence.Create();
        if (delayMove > 0f)
            _seqMove.AppendInterval(delayMove);
        _seqMove.AppendCallback(() => onStartMove?.Invoke());
        _seqMove.Append(Transform.MoveTo(toPos, moveDuration).SetEase(_defaultEase));
        if (onComplete == null)
            return;
        if (delayComplete > 0f)
            _seqMove.AppendInterval(delayComplete);
        _seqMove.OnComplete(onComplete);
    }

    private void SetHand(Sprite? hand)
    {
        if (_handSpriteRenderer.Alive())
            _handSpriteRenderer.Sprite = hand;
    }
}

/// The hand of the lessons: shows a swipe over and over, or a tap.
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
        // The object is off until the first gesture, so the routine must outlive that.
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

/// Lightning from one place to another.
public class FXLightningView : Component
{
    [Field] private LightningLine[] _lightnings = [];
    [Field] private Material? _mat;

    public void SetStartPoint(Vector3 p) => Array.ForEach(_lightnings, l => l.StartPoint = new Vector2(p.X, p.Y));
    public void SetEndPoint(Vector3 p) => Array.ForEach(_lightnings, l => l.EndPoint = new Vector2(p.X, p.Y));

    public void SetAlpha(float alpha) => Array.ForEach(_lightnings, l =>
        (l.LineColor, l.GlowColor) = (l.LineColor.WithAlpha(alpha), l.GlowColor.WithAlpha(alpha)));

    protected override void OnStarted() => Array.ForEach(_lightnings, l => l.Material = _mat);
}
