namespace Vellaro.Match3.Presenters;

/// <summary>What the board can't use: taps where a swipe is needed, and swipes that come to nothing.</summary>
public partial class LevelPresenter
{
    private const float TapRest = 0.3f;
    private const float DragSeconds = 0.5f;

    private CellView? _tapped;

    /// <summary>After taps on two neighbours in a row, the hand shows how to swap pieces. Any other tap asks what lies on the
    /// cell.</summary>
    private void HandleTap(Transform tsfm)
    {
        HandleClick(tsfm);
        var (before, cell) = (_tapped, Match3Util.GetCellView(tsfm));
        _tapped = cell;
        if (cell == null)
            return;
        _tansyTools.DOLateExec(TapRest, Object, () =>
        {
            // By now a swipe would have moved the piece.
            if (_tapped != cell || !_match3Controller.IsAwaitingPlayer)
                return;
            if (before?.Neighbours.Contains(cell) != true)
            {
                SignalBus.OnAskCell?.Invoke(cell);
                return;
            }
            _tapped = null;
            FingerTipSwipe(before.Position, cell.Position, DragSeconds, Ease.InOutQuad);
        });
    }

    private void Refuse(CellView from, CellView to)
    {
        SignalBus.OnPlayAudio?.Invoke("VS_Compress");
        FXPresenter.OrNone()?.ShakeItems([from, to]);
    }
}
