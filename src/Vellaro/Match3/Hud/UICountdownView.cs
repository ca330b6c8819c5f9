namespace Vellaro.Match3.Views;

/// <summary>One side's countdown bar with its label.</summary>
public class UICountdownView : MonoBase
{
    private const float NearlyZero = 1e-5f;

    [Field] private Image? _progressImg;
    [Field] private Label? _progressText;
    [Field] private Vector3 _bigScale = new(1.2f, 1.2f, 0f);

    private float _progress;
    private float _preProgress;
    private Tween? _countdownTweener;
    private Tween? _scaleSeq;

    /// <summary>Runs when the bar becomes empty, if the call that emptied it asked for this.</summary>
    public Action? OnProgressComplete;

    public override void Init()
    {
        SetProgress(0f, true);
        Close();
        SignalBus.OnScaleOpponentTurnText = ScaleOpponentTurnText;
    }

    public void Open(string displayText, Action? onComplete)
    {
        Open();
        _progressText.OrNone()?.Object.SetActive(true);
        _countdownTweener?.Kill();
        PlayTextScale(displayText);
        _countdownTweener = Tween.Value(0f, 1f, 0.3, v => SetProgress(v, false)).SetEase(Ease.Linear).OnComplete(onComplete);
    }

    /// <summary>What follows the opening happens at once.</summary>
    public void FinishOpening() => _countdownTweener?.Kill(complete: true);

    public void SetText(string text)
    {
        if (_progressText.Alive())
            _progressText.Text = text;
    }

    public string? GetText() => _progressText.OrNone()?.Text;

    public void SetProgress(float progress, bool needCallback)
    {
        _progress = Math.Clamp(progress, 0f, 1f);
        if (_progressImg.Alive())
            _progressImg.FillAmount = _progress;
        if (needCallback && _progress < NearlyZero)
            OnProgressComplete?.Invoke();
        _preProgress = _progress;
    }

    /// <summary>The opponent's bar never grows back.</summary>
    public void SetDecreaseProgress(float progress, bool needCallback)
    {
        if (progress < _preProgress || _preProgress == 0f)
            SetProgress(progress, needCallback);
    }

    public float GetProgress() => _progressImg.OrNone()?.FillAmount ?? _progress;
    public void ResetPresProgress() => _preProgress = 1f;

    public void PlayTextScale(string text)
    {
        SetText(text);
        ScaleText(Vector3.Zero);
    }

    public void ScaleText(Vector3 startScale)
    {
        _scaleSeq?.Kill();
        if (!_progressText.Alive())
            return;
        var label = _progressText.Transform;
        label.LocalScale = startScale;
        _scaleSeq = Sequence.Create().Append(label.ScaleTo(_bigScale, 0.24)).Append(label.ScaleTo(Vector3.One, 0.06));
    }

    public void ScaleOpponentTurnText()
    {
        if (BattleInfo.IsInBattle && !NetService.Instance.IsSelfTurn() && Object.ActiveInHierarchy)
            ScaleText(Vector3.One);
    }

    public override void Close()
    {
        _progressText.OrNone()?.Object.SetActive(false);
        base.Close();
    }

    protected override void OnDestroyed()
    {
        _countdownTweener?.Kill();
        if (SignalBus.OnScaleOpponentTurnText?.Target == this)
            SignalBus.OnScaleOpponentTurnText = null;
        base.OnDestroyed();
    }
}

/// <summary>The number that counts down the last three seconds.</summary>
public class TimedownFxView : Component
{
    [Field] private SpriteRenderer _sr = null!;
    [Field] private Sprite? _countSprite3;
    [Field] private Sprite? _countSprite2;
    [Field] private Sprite? _countSprite1;

    public void SetSprite(int countdown) => _sr.Sprite = countdown switch
    {
        3 => _countSprite3,
        2 => _countSprite2,
        _ => _countSprite1,
    };
}
