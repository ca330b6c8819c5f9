/*
 * Shows "val/max" as text and as a bar between 56 and 400 wide. SetDefProgre sets both at once,
 * while SetData and SetDataWithoutCallback go through Grow, which starts a tween for the number
 * and a routine for the width, both lasting half a second.
 */
namespace Vellaro.Match3.Views;

/// <summary>The number collected out of the total, as a bar that grows while its number counts up.</summary>
public class UIStickersProg : GrowingBar
{
    private const float Seconds = 0.5f;

    [Field] public Label? _progressText;

    private Tween? _coinTweener;
    private bool _isFinishProgess;

    public Action? OnProgressComplete, OnProgressUpdata;

    public UIStickersProg() => (_minWidth, _maxWidth) = (56f, 400f);

    public override void Init()
    {
        _imgType = (int)(_progressImg.OrNone()?.Kind ?? default);
        SetDefProgre(0, 0);
    }

    /// <summary>
    /// Takes max first, unlike SetData. A val above max leaves the bar empty.
    /// </summary>
    public void SetDefProgre(int max, int val)
    {
        var width = WidthOf(val > max ? 0 : val, max);
        if (_progressRtsfm.Alive())
            _progressRtsfm.Width = width > _maxWidth ? 0f : width;
        _progressText!.Text = $"{val}/{max}";
    }

    public void SetData(int val, int max) => Grow(val, max, true);
    public void SetDataWithoutCallback(int val, int max) => Grow(val, max, false);
    public float GetProgress() => _progress;

    public void FadeChangeCoin(int val, int max)
    {
        _coinTweener?.Kill();
        _isFinishProgess = val >= max;
        // Counts on from the number now shown, so an interrupted count doesn't jump back.
        var (from, to) = (int.TryParse(_progressText!.Text.Split('/')[0], out var shown) ? shown : 0, Math.Min(val, max));
        _coinTweener = Tween.Value(from, to, Seconds, number => _progressText.Text = $"{(int)MathF.Round(number)}/{max}").BindTo(Object);
    }

    protected override void OnGrown()
    {
        // Reads the flag and clears it in one step, so completion is reported once per fill.
        var isFull = (_isFinishProgess, _isFinishProgess = false).Item1;
        Guard.Run(isFull ? OnProgressComplete : OnProgressUpdata);
    }

    /// <summary>
    /// For example, 3 of 10 gives 56 + 0.3 * 344 = 159.2; zero gives no bar at all, not the minimum
    /// width.
    /// </summary>
    private float WidthOf(int val, int max) => val <= 0 || max <= 0 ? 0f : _minWidth + (float)val / max * (_maxWidth - _minWidth);

    private void Grow(int val, int max, bool tells)
    {
        FadeChangeCoin(val, max);
        _routine?.Stop();
        var size = _progressRtsfm?.Size ?? Vector2.Zero;
        _routine = StartRoutine(TweenMoveToPos(size, size with { X = WidthOf(Math.Min(val, max), max) }, Seconds, tells));
    }
}
