/*
 * Runs a target cover whose bonus lies in `Score` and is shown as text. `OnScoreHigher` raises the
 * bonus while the target isn't hit, and `Explode` hands it to the piece, resets it and starts a
 * timed sequence that ends in `Finish`. `IsExplode` links the two, so that a hit suppresses the
 * next rise.
 */
namespace Vellaro.Match3;

/// <summary>A target. Its bonus grows while nobody hits it; a hit gives the bonus to the piece and resets it.</summary>
public class BullseyeCoverView : CellCoverView
{
    private const int NormalScore = 4;
    /// <summary>
    /// Added for each rest without a hit: 4, 6, 8 and so on.
    /// </summary>
    private const int Rise = 2;

    [Field] public WorldText? TextScore;
    [Field] public WorldText? TextMotivate;
    [Field] public SceneObject? RootObj;
    [Field] public Animator? ScoreCircleAnim;
    [Field] public Animator? RootAnim;
    [Field] public SpriteRenderer[] LowerSpriteRender = [];

    private Tween? _scoreOutAnimaLate;
    private Tween? _scoreInAnimaLate;

    /// <summary>Hit since the bonus last rose.</summary>
    public bool IsExplode;

    public override void Init(CellView cell)
    {
        base.Init(cell);
        CoverType = CoverType.Bullseye;
        Multiple = 1;
        ShowScore(NormalScore);
    }

    /// <summary>
    /// Dust raises the sprites from one to three steps above the cell. Without a cell the base is
    /// 0.
    /// </summary>
    public override void SetCoverOrder()
    {
        foreach (var sprite in LowerSpriteRender)
            sprite.SortingOrder = (Cell?.GetOrder() ?? 0) + (IsCoverDustPollute() ? 3 : 1);
    }

    /// <summary>
    /// Reads the shown text, "+8" as 8, and not `Score`. After a hit the two differ for a second,
    /// since the text is reset later.
    /// </summary>
    public int GetTextScore() => int.Parse(TextScore!.Text.Replace("+", ""));

    /// <summary>Called when the board has come to rest.</summary>
    public void OnScoreHigher()
    {
        if (!IsExplode && NetService.Instance.IsEnergyAvailable)
        {
            // Pending "Out" and "In" steps are dropped, or they would play after "Higher".
            CancelSteps();
            ShowScore(Score + Rise);
            ScoreCircleAnim.OrNone()?.SetTrigger("Higher");
        }
        // Cleared even when nothing rose, so a hit costs a single rise.
        IsExplode = false;
    }

    public void OnNormalScore()
    {
        ShowScore(NormalScore);
        // Has to come before the new step is stored, or it would cancel that one too.
        CancelSteps();
        _scoreInAnimaLate = TansyTools.Instance.DOLateExec(0.5f, () => ScoreCircleAnim.OrNone()?.SetTrigger("In"));
    }

    /// <summary>The target blows up the piece itself, unless the piece becomes part of a special one.</summary>
    public override void Explode(MatchType matchType, Action? onComplete, bool showItemExplodeAnim)
    {
        SignalBus.OnPlayAudio?.Invoke("VS_mixer_bullseye");
        var (cell, item) = (Cell!, Cell!.MatchItem);
        // The piece must get the bonus before the score is reset below.
        if (item != null)
            item.ExtraScore = Score;
        RootAnim.OrNone()?.SetTrigger("Hit1");
        (IsExplode, Score) = (true, NormalScore);
        // The null check applies to both match types, because `or` belongs to the pattern. If this
        // is true, the piece is certain to exist further down.
        var takesPiece = matchType is MatchType.None or MatchType.Line3 && item != null;
        var isCovered = item?.IsExplodeCover() == true;
        if (takesPiece)
        {
            cell.LockCount++;
            if (!isCovered)
                item!.transform.OrNone()?.ScaleTo(new Vector3(1.3f, 1.3f, 1f), 0.25);
        }
        _scoreOutAnimaLate?.Kill();
        _scoreOutAnimaLate = TansyTools.Instance.DOLateExec(0.5f, () => ScoreCircleAnim.OrNone()?.SetTrigger("Out"));
        // The circle goes out after 0.5 seconds, the text is reset and the piece explodes after 1,
        // and the circle returns after 1.5.
        TansyTools.Instance.DOLateExec(1f, () =>
        {
            OnNormalScore();
            // A piece's own cover calls `Finish` itself.
            if (!takesPiece || !item!.Explode(Finish, showItemExplodeAnim) && !isCovered)
                Finish();
        });

        // Runs when the piece is done, or right after the delay if there is none to wait for. The
        // lock is released only if this hit took it.
        void Finish()
        {
            RootAnim.OrNone()?.SetTrigger("Hit2");
            if (takesPiece)
                cell.LockCount = 0;
            onComplete?.Invoke();
        }
    }

    private void ShowScore(int score)
    {
        Score = score;
        if (TextScore.Alive())
            TextScore.Text = $"+{score}";
    }

    private void CancelSteps()
    {
        _scoreOutAnimaLate?.Kill();
        _scoreInAnimaLate?.Kill();
    }
}
