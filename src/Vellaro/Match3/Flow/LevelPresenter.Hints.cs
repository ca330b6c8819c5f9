namespace Vellaro.Match3.Presenters;

/// Handles gestures that the board can't use as they are: swipes that come too early, and taps where a swipe is needed.
public partial class LevelPresenter
{
    private const float TapRest = 0.3f;
    private const float DragSeconds = 0.5f;

    private (CellView From, CellView To, ItemView? Moved, ItemView? Other)? _coming;
    private CellView? _tapped;

    /// Keeps a swipe made while the pieces settle. It runs when the board is ready, if both pieces are still there. While a
    /// skill or perk is acting, swipes are ignored.
    public void RememberSwipe(Transform tsfm, Direction dir)
    {
        if (!_netService.IsSelfTurn() || !BattleInfo.IsInBattle || _match3Controller.IsPowerActing || GridPresenter.GetCellWithDirection(Match3Util.GetCellView(tsfm), dir) is not { } to)
            return;
        var from = Match3Util.GetCellView(tsfm)!;
        if (IsImmediateTimeUp || BattleInfo.UserInfo.Step < 1)
            Refuse(from, to);
        else
            _coming = (from, to, PieceOf(from), PieceOf(to));
    }

    /// Called when the board accepts moves again.
    public void DoRememberedSwipe()
    {
        if (_coming is not { } move)
            return;
        _coming = null;
        if (PieceOf(move.From) == move.Moved && PieceOf(move.To) == move.Other)
            MoveOwn(move.From, move.To);
        else
            Refuse(move.From, move.To);
    }

    public void ForgetSwipe() => _coming = null;

    /// After taps on two neighbours in a row, the hand shows how to swap pieces. Any other tap asks what lies on the cell.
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

    private static ItemView? PieceOf(CellView cell) => cell.MatchItem ?? cell.PresetItem;
}
