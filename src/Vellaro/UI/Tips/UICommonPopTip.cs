using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>A bubble that grows, stays for a while and shrinks away. Opening another popup closes it.</summary>
public class UICommonPopTip : MonoBase
{
    private const float ScaleSeconds = 0.25f;

    [Field] private UIRect? _bgTransform;
    [Field] private UIRect? _itemContainer;
    [Field] private Label? _txtContent;

    private Tween? _waitToCloseTweener;

    private bool IsScaling => Transform.LocalScale.X < 1f;

    /// <summary>While the bubble is growing or shrinking, only its text changes; at full size it is dismissed instead.</summary>
    public void Show(string txt, Action? onComplete, float delayHide)
    {
        if (_txtContent.Alive())
            _txtContent.Text = txt;
        if (!Object.ActiveInHierarchy)
        {
            // It may have been closed in this very step, while it was shrinking.
            Tween.Kill(Transform);
            Object.SetActive(true);
            Transform.LocalScale = Vector3.Zero;
            Transform.ScaleTo(1f, ScaleSeconds).SetEase(Ease.OutQuad);
            _waitToCloseTweener?.Kill();
            _waitToCloseTweener = TansyTools.Instance.DOLateExec(delayHide, () => Shrink(onComplete));
            StartRoutine(LayOutSoon());
        }
        else if (!IsScaling)
        {
            _waitToCloseTweener?.Kill();
            Shrink(onComplete);
        }
    }

    public void UpdateLayout()
    {
        if (!_itemContainer.Alive() || !_bgTransform.Alive())
            return;
        Layout.RebuildNow(_itemContainer);
        _bgTransform.Height = _itemContainer.Height;
        Layout.RebuildNow(_bgTransform);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        SignalBus.OnHideCommonPopTip += Close;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        SignalBus.OnHideCommonPopTip -= Close;
        _waitToCloseTweener?.Kill();
    }

    private void Shrink(Action? onComplete) => Transform.ScaleTo(0f, ScaleSeconds).SetEase(Ease.InQuad).OnComplete(() =>
    {
        Object.SetActive(false);
        onComplete?.Invoke();
    });

    private IEnumerator LayOutSoon()
    {
        yield return null;
        UpdateLayout();
    }
}
