/*
 * Sends a flier across the bottom row and then strikes that row. BottomRow lists the cells from
 * right to left, which gives both the blink order and the cells to strike. Flight, blinks and
 * strike run on separate timers from the same start, so their durations have to be tuned together.
 */
using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Something flies along the bottom row, from right to left; the cells light up as it passes, then the whole row
/// explodes.</summary>
public class DuckView() : ActingSkillView("Music_Commander.wav", "Skill_Commander.mp3")
{
    [Field] private Animator? _duckAnim;
    [Field] private SceneObject? _blinkPrefab;
    [Field] private float _backAnimDelay = 1.4f;
    [Field] private float _duckShowDelay = 0.3f;
    [Field] private float _bottomRightOffsetX = 0.2f;
    [Field] private float _bottomRightOffsetY = 0.3f;
    [Field] private float _duckFlyDuration = 1f;
    [Field] private Ease _duckFlyEase = Ease.Linear;
    [Field] private float _elementBlinkInterval = 0.1f;
    [Field] private float _elementEliminateDelay = 1f;

    public override void Init(int cardId, int skinId)
    {
        base.Init(cardId, skinId);
        ShowDuck(false);
    }

    public override void ExecuteCard()
    {
        base.ExecuteCard();
        ShowDuck(false);
    }

    /// <summary>
    /// At the defaults the card finishes 1 + 0.3 = 1.3 s after take-off, earlier than the flight's
    /// own hiding at 2 s, so leaving the card hides the flier too.
    /// </summary>
    public override void QuitCard()
    {
        base.QuitCard();
        ShowDuck(false);
    }

    protected override IEnumerator IEExecuteCard()
    {
        yield return IEShowBackSAnim();
        yield return Wait.Seconds(_backAnimDelay);
        _backSAnim.OrNone()?.Play("Hide");
        yield return Wait.Seconds(_duckShowDelay);

        var row = BottomRow();
        var corner = _gridPresenter[_gridPresenter.Width - 1, _gridPresenter.Height - 1]?.Position ?? Vector3.Zero;
        if (_duckAnim.Alive())
            _duckAnim.Transform.Position = corner + new Vector3(_bottomRightOffsetX, _bottomRightOffsetY, 0f);
        ShowDuck(true);
        yield return Wait.Seconds(0.75);

        // The end point mirrors the right corner and adds 3: from a corner at X 4 it flies to -7.
        _duckAnim.OrNone()?.Transform.MoveXTo(-3f - corner.X, _duckFlyDuration).SetEase(_duckFlyEase)
            .OnComplete(() => After(1f, () => ShowDuck(false)));
        for (var i = 0; i < row.Count; i++)
        {
            var cell = row[i];
            // Cell i blinks after i * 0.1 s, so a row of nine is done at 0.8 s, before the strike
            // at 1 s.
            After(i * _elementBlinkInterval, () => Show(_blinkPrefab, cell.Position));
        }
        yield return Wait.Seconds(_elementEliminateDelay);

        // Checked only now, as pieces may have changed during the flight.
        var struck = row.FindAll(c => c.MatchItem != null);
        foreach (var cell in struck)
            if (cell.MatchItem!.ItemType == ItemType.NormalColor)
                cell.LockCount++;
        // No callback is passed; the fixed wait below decides when the card finishes.
        Strike(struck, null);
        yield return Wait.Seconds(0.3);
        FinishCard();
    }

    private List<CellView> BottomRow()
    {
        var row = new List<CellView>();
        // Gaps in the row are skipped, so they take up no blink time.
        for (var x = _gridPresenter.Width - 1; x >= 0; x--)
            if (_gridPresenter[x, _gridPresenter.Height - 1] is { } cell)
                row.Add(cell);
        return row;
    }

    private void ShowDuck(bool isShown) => _duckAnim.OrNone()?.Object.SetActive(isShown);
}
