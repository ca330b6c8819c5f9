using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Finds swaps that make a match and performs them one by one. The matches stay until the battle checks the board.</summary>
public abstract class SwappingView() : ActingSkillView("Music_Pharaoh.wav", "Skill_Pharaoh.mp3")
{
    [Field] private SceneObject? _backFXPrefab;
    [Field] private float _moveDelay = 1f;
    [Field] private float _swapInterval = 0.3f;
    [Field] private float _moveDuration = 1f;
    [Field] private Vector3 _shakeEuler = new(0f, 0f, 10f);
    [Field] private float _shakeDuration = 0.5f;
    [Field] protected float _endDelay = 1f;
    [Field] private int _maxCount = 7;

    protected IEnumerator IEFindSwaps()
    {
        yield return IEOpen(_moveDelay);
        var used = new HashSet<CellView>();
        for (var count = 0; count < _maxCount && FindSwap(used) is { NativeCell: { } native, MovedCell: { } moved, ComboCells: { } found }; count++)
        {
            // The detector reuses its lists.
            CellView[] lined = [.. found];
            yield return Wait.Seconds(_swapInterval);
            yield return IESwapCells(native, moved);
            foreach (var cell in lined)
                Mark(cell);
            used.UnionWith(lined);
        }
    }

    /// <summary>The first swap that leaves earlier matches alone. Butterflies must not be moved.</summary>
    private static Combo? FindSwap(HashSet<CellView> used) => DetectUtil.DetectPossibleSwaps()?.Find(swap =>
        swap.ComboType != ComboType.SingleSpecial && new[] { swap.NativeCell, swap.MovedCell }.All(cell =>
            cell != null && !used.Contains(cell) && cell.MatchItem?.ItemType != ItemType.Butterfly));

    private IEnumerator IESwapCells(CellView nativeCell, CellView movedCell)
    {
        (nativeCell.MatchItem, movedCell.MatchItem) = (movedCell.MatchItem, nativeCell.MatchItem);
        foreach (var cell in new[] { nativeCell, movedCell })
            if (cell.MatchItem is { } piece)
            {
                piece.Cell = cell;
                piece.transform.OrNone()?.MoveTo(cell.Position, _moveDuration);
            }
        yield return Wait.Seconds(_moveDuration);
    }

    private void Mark(CellView cell)
    {
        if (cell.MatchItem is not { transform: { Exists: true } place } piece)
            return;
        if (!piece.HasExternal && Attach(_backFXPrefab, piece) is not null)
            Run.AtEnd(() =>
            {
                if (piece.Cell == cell)
                    piece.RemoveExternal();
            });
        Tween.Kill(place);
        place.LocalEuler = Vector3.Zero;
        var beat = _shakeDuration / 6f;
        Sequence.Create()
            .Append(place.RotateTo(_shakeEuler, beat).SetEase(Ease.Linear)).Append(place.RotateTo(-_shakeEuler, 2f * beat).SetEase(Ease.Linear))
            .Append(place.RotateTo(_shakeEuler, 2f * beat).SetEase(Ease.Linear)).Append(place.RotateTo(Vector3.Zero, beat).SetEase(Ease.Linear))
            .BindTo(place.Object);
    }
}
