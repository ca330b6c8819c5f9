using System.Collections;

namespace Vellaro.Match3.Views;

/// How a perk gets its cell: by the player's tap, or from the other side.
public partial class BasePerksView
{
    public virtual void StartCheckingClick()
    {
        if (DoneByScript())
            return;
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

    public virtual void OnClickCell(Transform tsfm)
    {
        if (DoneByScript(tsfm))
            return;
        if (Match3Util.GetCellView(tsfm) is { } cell && IsPickable(cell))
            PickOwn(cell, tsfm);
    }

    public virtual void OnNetClickCell(CellClickData data)
    {
        if (DoneByScript(data))
            return;
        if (_gridPresenter[data.X, data.Y] is { } cell && IsPickable(cell))
            PickReceived(cell);
    }

    /// What the perk does once its cell is known.
    public virtual IEnumerator IEContinuePerks(CellView cell)
    {
        yield return null;
    }

    /// Whether the computer should use the perk now.
    public virtual bool CheckAIInput()
    {
        if (IsLuaValid())
            return CallFunc<bool>("CheckAIInput");
        AIExecCells.Clear();
        return true;
    }

    public virtual List<CellView> GetAIInput()
    {
        if (IsLuaValid())
            return CallFunc<List<CellView>>("GetAIInput") ?? [];
        AIExecCells.Clear();
        return AIExecCells;
    }

    protected virtual bool IsPickable(CellView cell) => cell.MatchItem is { ColorType: not (ColorType.None or ColorType.Any) };

    protected void PickOwn(CellView cell, Transform tsfm)
    {
        _inputManager?.StopCheckInput();
        VLDebug.Log($"Click Cell:{tsfm.Name}");
        if (!isPassive)
            _netService.SyncClickCell(cell.X, cell.Y);
        _levelPresenter.HandleClick(tsfm);
        StopWaitingForCell();
        Routines.Start(IEContinuePerks(cell), Object);
    }

    protected void PickReceived(CellView cell)
    {
        _levelPresenter.FingerClick(cell.Position, null);
        _levelPresenter.HandleClick(cell.transform!);
        StopWaitingForCell();
        Routines.Start(IEContinuePerks(cell), Object);
    }

    /// Gives the board's own handlers their places back, whoever still held them for this perk.
    protected void StopWaitingForCell()
    {
        if (_inputManager.Alive() && _inputManager.OnDown?.Target == this)
            _inputManager.OnDown = _levelPresenter.HandleClick;
        if (_netService.OnCellClick?.Target != this)
            return;
        _netService.OnCellClick = _levelPresenter.HandleNetClick;
        StopHandleOperationData();
    }
}
