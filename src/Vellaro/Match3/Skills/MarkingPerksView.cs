using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>A perk whose button sends marks to the pieces it will act on, one after another.</summary>
public abstract class MarkingPerksView(string name, params string[] sounds) : ActingPerksView(name, sounds)
{
    [Field] protected float _fxFlyDelay = 0.1f;
    [Field] protected float _fxFlyDuration = 0.4f;
    [Field] protected Ease _fxFlyEase = Ease.OutQuad;
    [Field] protected float _explodeDelay = 0.6f;

    /// <summary>Sends one mark per step. `landed` is called for each as it arrives.</summary>
    protected IEnumerator IEMark(IReadOnlyList<CellView> cells, Action<CellView>? landed = null)
    {
        yield return Wait.Seconds(_fxFlyDelay);
        foreach (var cell in cells)
        {
            Mark(_markFXPrefab, _explodeFXPrefab, IconPlace, cell, _fxFlyDuration, _fxFlyEase, () => landed?.Invoke(cell));
            yield return null;
        }
    }

    /// <summary>Marks them, then strikes them together.</summary>
    protected IEnumerator IEMarkAndStrike(List<CellView> cells) => IEMark(cells, cell =>
    {
        if (cell == cells[^1])
            After(_explodeDelay, () => Strike(cells, FinishPerks));
    });
}
