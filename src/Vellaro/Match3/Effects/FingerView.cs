namespace Vellaro.Match3.Views;

/// <summary>The hand that shows a move: red for the opponent's, blue for a hint.</summary>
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
