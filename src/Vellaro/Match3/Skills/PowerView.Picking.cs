namespace Vellaro.Match3.Views;

/// <summary>How a skill or perk gets its cell: from the player's tap or the other device. The computer's choice counts as the
/// latter.</summary>
public abstract partial class PowerView
{
    public abstract void OnClickCell(Transform tsfm);
    public abstract void OnNetClickCell(CellClickData data);
    public abstract void StartHandleOperationData();
    public abstract void StopHandleOperationData();

    /// <summary>Listens for taps on the board, or from the other side, until a cell is accepted.</summary>
    protected void WaitForCell()
    {
        if (!_netService.IsSelfTurn())
        {
            _netService.OnCellClick = OnNetClickCell;
            StartHandleOperationData();
            return;
        }
        _inputManager?.StartCheckInput();
        if (_inputManager.Alive())
            _inputManager.OnDown = OnClickCell;
    }

    /// <summary>Restores the board's own handlers wherever this view still has its own.</summary>
    protected void StopWaitingForCell()
    {
        if (_inputManager.Alive() && _inputManager.OnDown?.Target == this)
        {
            _inputManager.OnDown = null;
            _levelPresenter.OrNone()?.BindInputDown();
        }
        if (_netService.OnCellClick?.Target != this)
            return;
        _netService.OnCellClick = _levelPresenter.Alive() ? _levelPresenter.HandleNetClick : null;
        StopHandleOperationData();
    }

    protected virtual bool IsPickable(CellView cell) => cell.MatchItem is { ColorType: not (ColorType.None or ColorType.Any) };

    protected CellView? Picked(Transform tsfm) => Match3Util.GetCellView(tsfm) is { } cell && IsPickable(cell) ? cell : null;
    protected CellView? Picked(CellClickData data) => _gridPresenter[data.X, data.Y] is { } cell && IsPickable(cell) ? cell : null;

    /// <summary>The tap is accepted: sends it to the other side and shows it on the piece.</summary>
    protected void ShowOwnPick(CellView cell, Transform tsfm, bool isSent = true)
    {
        _inputManager?.StopCheckInput();
        VLDebug.Log($"Click Cell:{tsfm.Name}");
        if (isSent)
            _netService.SyncClickCell(cell.X, cell.Y);
        _levelPresenter.HandleClick(tsfm);
    }

    /// <summary>A hand shows where the other side tapped.</summary>
    protected void ShowOtherPick(CellView cell)
    {
        _levelPresenter.FingerClick(cell.Position, null);
        _levelPresenter.HandleClick(cell.transform!);
    }
}
