using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>A bubble with an arrow pointing at its subject.</summary>
public class UITutorialDialogPop : MonoBase
{
    private const float UnitsPerWorld = 100f;
    private const float Below = -0.1f, Above = 1.1f;

    [Field] private UIRect? _topTransform;
    [Field] private UIRect? _bottomTransform;
    [Field] private Label _textMessage = null!;
    [Field] private CanvasGroup? _canvasGroup;

    private Tween? _scaleTweener;

    private new UIRect Rect => base.Rect!;

    public void SetMsg(string? msg)
    {
        if (string.IsNullOrEmpty(msg))
            return;
        _textMessage.Text = msg;
        Layout.RebuildNow(_textMessage.Rect);
    }

    /// <summary>The arrow leaves the bubble at `arrowX`; the bubble's centre is at `middleWorldX`.</summary>
    public void SetPivot(Direction arrowDir, float arrowX, float middleWorldX, bool skipPivot)
    {
        var x = skipPivot ? 0.5f : (arrowX - middleWorldX) / (Rect.Width / UnitsPerWorld / 2f) + 0.5f;
        Rect.Pivot = arrowDir switch
        {
            Direction.Down or Direction.LeftDown or Direction.RightDown => new Vector2(x, Below),
            Direction.Up or Direction.LeftUp or Direction.RightUp => new Vector2(x, Above),
            Direction.Left => new Vector2(0f, 0.5f),
            Direction.Right => new Vector2(1f, 0.5f),
            _ => new Vector2(0.5f, 0.5f),
        };
    }

    public void Show(string? msg, Vector2 worldPos, Direction arrowDir, float arrowX, bool skipPivot)
    {
        Object.SetActive(true);
        SetMsg(msg);
        SetPivot(arrowDir, arrowX, 0f, skipPivot);
        Rect.Position = new Vector3(arrowX, worldPos.Y, 0f);
        Layout.RebuildNow(Rect);
        Routines.StopAll(Object);
        Routines.Start(IEShow(arrowDir, arrowX), Object);
    }

    /// <summary>Shows the bubble at its current position until it is hidden.</summary>
    public void OnlyShow(string? text, bool autoHide)
    {
        SetMsg(text);
        Object.SetActive(true);
        Layout.RebuildNow(Rect);
        Grow();
    }

    public void Hide()
    {
        _scaleTweener?.Kill();
        if (Object.ActiveInHierarchy)
            _scaleTweener = Transform.ScaleTo(new Vector3(0f, 0f, 1f), 0.15f).SetEase(Ease.OutQuad);
    }

    protected override void OnDisabled()
    {
        Routines.StopAll(Object);
        _scaleTweener?.Kill();
        base.OnDisabled();
    }

    private IEnumerator IEShow(Direction arrowDir, float arrowX)
    {
        if (!_canvasGroup.Alive())
            yield break;
        _scaleTweener?.Kill();
        Transform.LocalScale = Vector3.One;
        // Laid out, but not visible yet.
        _canvasGroup.Alpha = 0.01f;
        Layout.RebuildNow(Rect);
        var arrow = arrowDir switch
        {
            Direction.Up or Direction.LeftUp or Direction.RightUp => _topTransform,
            Direction.Down or Direction.LeftDown or Direction.RightDown => _bottomTransform,
            _ => null,
        };
        foreach (var piece in new[] { _topTransform, _bottomTransform })
            piece.OrNone()?.Object.SetActive(piece == arrow);
        if (arrow.Alive())
        {
            Layout.RebuildNow(arrow);
            yield return null;
            arrow.Position = arrow.Position with { X = arrowX };
        }
        Transform.LocalScale = new Vector3(0f, 0f, 1f);
        yield return null;
        _canvasGroup.Alpha = 1f;
        Grow();
    }

    private void Grow()
    {
        _scaleTweener?.Kill();
        Transform.LocalScale = new Vector3(0f, 0f, 1f);
        _scaleTweener = Transform.ScaleTo(Vector3.One, 0.25f).SetEase(Ease.OutQuad);
    }
}
