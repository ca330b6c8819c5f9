/*
 * Holds the settings of the score, energy, extra-move and lightning effects as public fields, with
 * no logic of its own. The initialisers are the values a new instance starts with. Besides times
 * and distances there are scales, factors and easing curves, which have no unit.
 */
namespace Vellaro.Match3;

/// <summary>Timings and distances of the board effects, in seconds and world units.</summary>
public class FXDatas : DataAsset
{
    public float ScoreStartTrailWidth = 0.35f;
    public float ScoreEndTrailWidth = 0.2f;
    public float Score1XOffset = 1.5f;
    public float Score1YOffset = 1.5f;
    public float Score1Duration = 0.2f;
    /// <summary>
    /// Lower end of a range, so keep it at or below Score1MaxDelay.
    /// </summary>
    public float Score1MinDelay = 0.2f;
    public float Score1MaxDelay = 0.3f;
    public Ease Score1MoveEase = Ease.OutQuad;
    public float Score2Duration = 0.4f;
    public Ease Score2Ease = Ease.InQuad;
    public float Score2OffsetFactor = 0.25f;
    /// <summary>
    /// Delay and duration add up to 0.6, more than the 0.4 of Score2Duration; the trail's two
    /// values below give the same sum.
    /// </summary>
    public float Score2ScaleDelay = 0.1f;
    public float Score2ScaleDuration = 0.5f;
    public Ease Score2ScaleEase = Ease.InQuad;
    public float Score2TrailDelay = 0.1f;
    public float Score2TrailDuration = 0.5f;
    public Ease Score2TrailEase = Ease.InQuad;
    public float Score2HandleDelay = 0.3f;
    public float Score2EndScale = 0.7f;
    public float ScoreDestroyDelay = 0.5f;
    public float Energy1XOffset = 1.5f;
    public float Energy1YOffset = 1.5f;
    public float Energy1Duration = 0.2f;
    public Ease Energy1MoveEase = Ease.OutQuad;
    public float Energy2YDownOffset = 0.5f;
    /// <summary>
    /// Lower end of a range, so keep it at or below Energy2DurationMax.
    /// </summary>
    public float Energy2DurationMin = 0.5f;
    public float Energy2DurationMax = 0.7f;
    public Ease Energy2MoveEase = Ease.OutQuad;
    public float Energy3Duration = 0.5f;
    public float Energy3OffsetFactor = 0.25f;
    public float Energy3Scale = 0.4f;
    public Ease Energy3ScaleEase = Ease.InCubic;
    public Ease Energy3MoveEase = Ease.InQuad;
    public float Energy3HideDelay = 0.5f;
    public float Energy3DestroyDelay = 0.5f;
    public float ExtramovePosOffsetX = 1.5f;
    public float ExtramovePosOffsetY = 2f;
    public float ExtramoveLightDuration = 1f;
    public float ExtramoveHoldTime = 1.35f;
    public float LightningDuration = 0.6f;
    /// <summary>
    /// Expanding and hiding add up to 0.5, which is 0.1 less than LightningDuration.
    /// </summary>
    public float LightningExpandDuration = 0.2f;
    public float LightningHideDuration = 0.3f;
}
