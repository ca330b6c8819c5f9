namespace Vellaro.Match3.Views;

/// <summary>A plain bar that reports when it reaches a value.</summary>
public class UISlicedProgressView : MonoBase
{
    [Field] private Image? _progressImg;

    private float _progress;

    public Action? OnProgressComplete;

    public override void Init() => SetProgress(0f);

    public void SetProgress(float progress, bool needCallback = true, float destProgress = 0f)
    {
        _progress = Math.Clamp(progress, 0f, 1f);
        if (_progressImg.Alive())
            _progressImg.FillAmount = _progress;
        if (needCallback && MathF.Abs(_progress - destProgress) < 1e-6f)
            OnProgressComplete?.Invoke();
    }

    public void AddProgress(float progress) => SetProgress(_progress + progress);
    public void AddProgressWithoutCallback(float progress) => SetProgress(_progress + progress, false);
    public float GetProgress() => _progress;
}
