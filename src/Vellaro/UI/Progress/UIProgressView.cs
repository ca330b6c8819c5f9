using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>The start-up progress bar: glides to each new value and never moves back.</summary>
public class UIProgressView : Component
{
    private const int GlideSteps = 200;
    private const int CatchUpSteps = 5;
    private const float NearlyDone = 0.95f;

    [Field] private float _minWidth;
    [Field] private float _maxWidth = 100f;
    [Field] private UIRect? _progressRtsfm;
    [Field] private Label? _progressText;
    [Field] private CanvasGroup? _canvasGroup;
    [Field] private Image? _progressImg;

    private Routine? _progressHandle;
    private float _progress;
    private float _drawn;

    public Action? OnProgressComplete;
    public Action<float>? OnProgressChanged;

    /// <summary>For scripts.</summary>
    public float _reservedProgressValue;

    public void Init(float startProgress)
    {
        if (!_progressImg.Alive())
            _progressImg = _progressRtsfm.OrNone()?.Object.GetComponent<Image>();
        SetProgress(startProgress, true);
    }

    public void SetProgress(float progress, bool needCallback)
    {
        progress = Math.Clamp(progress, 0f, 1f);
        if (progress < _progress)
            return;
        _progressHandle?.Stop();
        _progressHandle = StartRoutine(Glide(progress));
        OnProgressChanged?.Invoke(_progress);
    }

    public void AddProgress(float progress) => SetProgress(_progress + progress, true);
    public void AddProgressWithoutCallback(float progress) => SetProgress(_progress + progress, false);

    public void ForceSetViewProgress(float progress)
    {
        _progressHandle?.Stop();
        _progress = progress;
        SetViewProgress(progress);
        OnProgressChanged?.Invoke(_progress);
    }

    public void SetViewProgress(float progress)
    {
        _drawn = progress;
        if (!_progressRtsfm.Alive())
            return;
        if (_progressImg is { Exists: true, Kind: ImageKind.Filled })
            _progressImg.FillAmount = progress;
        else
            _progressRtsfm.Width = _minWidth + (_maxWidth - _minWidth) * progress;
        if (_progressText.Alive())
            _progressText.Text = LocalNumbers.Percent(progress);
    }

    public IEnumerator IESetViewProgress(float from, float to, int count)
    {
        for (var i = 1; i <= count; i++)
        {
            SetViewProgress(from + (to - from) / count * i);
            yield return null;
        }
    }

    public void SetReservedProgress(float progress) => _reservedProgressValue = progress;
    public float GetProgress() => _progress;

    public void SetAlpha(float alpha)
    {
        if (_canvasGroup.Alive())
            _canvasGroup.Alpha = Math.Clamp(alpha, 0f, 1f);
    }

    /// <summary>Catches up with the previous value quickly, then creeps towards the new one.</summary>
    private IEnumerator Glide(float target)
    {
        var previous = _progress;
        _progress = target;
        if (target > NearlyDone)
        {
            SetViewProgress(target);
            yield break;
        }
        if (_drawn < previous)
            yield return IESetViewProgress(_drawn, previous, CatchUpSteps);
        yield return IESetViewProgress(Math.Max(_drawn, previous), target, GlideSteps);
    }
}
