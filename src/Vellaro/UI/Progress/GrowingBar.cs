using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>A bar whose size shows progress.</summary>
public abstract class GrowingBar : MonoBase
{
    [Field] public float _minWidth, _maxWidth;
    [Field] public UIRect? _progressRtsfm;
    [Field] public Image? _progressImg;

    /// <summary>The routine that runs `TweenMoveToPos`.</summary>
    public Routine? _routine;
    public int _imgType;
    public float _progress;

    /// <summary>Animates the bar from one size to another.</summary>
    public IEnumerator TweenMoveToPos(Vector2 pos, Vector2 v2Pos, float delay, bool needCallback)
    {
        for (var passed = (float)Time.Delta; passed < delay; passed += Time.Delta)
        {
            Resize(Vector2.Lerp(pos, v2Pos, passed / delay));
            yield return null;
        }
        Resize(v2Pos);
        _routine = null;
        if (needCallback)
            OnGrown();
    }

    protected abstract void OnGrown();

    private void Resize(Vector2 size)
    {
        if (_progressRtsfm.Alive())
            _progressRtsfm.Size = size;
    }
}
