using System.Net.WebSockets;
using System.Collections;

namespace Vellaro.Match3.Views;

/// How a skill gets its target cell: by the player's own tap, from the other device, or from the computer's choice, which is
/// replayed like a received one.
public partial class BaseSkillView
{
    private const float AIThinkSeconds = 1f;

    public virtual void StartCheckingClick()
    {
        if (DoneByScript())
            return;
        if (_netService.IsSelfTurn())
        {
            _inputManager?.StartCheckInput();
            if (_inputManager.Alive())
                _inputManager.OnDown = OnClickCell;
        }
        else
        {
            _netService.OnCellClick = OnNetClickCell;
            StartHandleOperationData();
        }
        CheckAIInput();
    }

    public virtual void OnClickCell(Transform tsfm)
    {
        if (DoneByScript(tsfm))
            return;
        if (Match3Util.GetCellView(tsfm) is not { } cell || !HasColour(cell))
            return;
        Hud?.UserView.IneractiveCancelBtn(false);
        _inputManager?.StopCheckInput();
        VLDebug.Log($"Click Cell:{tsfm.Name}");
        _netService.SyncClickCell(cell.X, cell.Y);
        _levelPresenter.HandleClick(tsfm);
        StopWaitingForCell();
        Routines.Start(IEContinueCard(cell), Object);
        BattleLogActiveSkill();
    }

    public virtual void OnNetClickCell(CellClickData cellClickData)
    {
        if (DoneByScript(cellClickData))
            return;
        if (_gridPresenter[cellClickData.X, cellClickData.Y] is not { } cell || !HasColour(cell))
            return;
        StopWaitingForCell();
        _levelPresenter.FingerClick(cell.Position, null);
        _levelPresenter.HandleClick(cell.transform!);
        Routines.Start(IEContinueCard(cell), Object);
    }

    /// What the skill does once its cell is known.
    public virtual IEnumerator IEContinueCard(CellView cell)
    {
        yield return null;
    }

    public virtual void CheckAIInput()
    {
        if (DoneByScript())
            return;
        if (_netService.IsSelfTurn())
            return;
        SignalBus.OnContinueTime?.Invoke();
        _aiTweener?.Kill();
        _aiTweener = _tansyTools.DOLateExec(AIThinkSeconds, Object, () =>
        {
            if (!IsSkillActivating)
                CancelCard();
            else if (!_netService.IsNetwork)
                SelectItemAndClick();
        });
    }

    public virtual void SelectItemAndClick()
    {
        if (DoneByScript())
            return;
        var candidates = _gridPresenter.ExistingCells.FindAll(c =>
            c is { IsLocked: false, MatchItem: { ItemType: ItemType.NormalColor, Cover: null } });
        if (candidates.Count == 0)
        {
            VLDebug.LogWarning("There's no suitable cell to click!'");
            CancelCard();
            return;
        }
        var cell = candidates[RandomTool.Range(0, candidates.Count)];
        OnNetClickCell(new CellClickData { X = cell.X, Y = cell.Y });
    }

    public IEnumerator IECheckWSState()
    {
        yield return Wait.Until(() => _netService.WSState == WebSocketState.Open);
        SelectItemAndClick();
    }

    /// Gives the board's own handlers their places back, whoever still held them for this skill.
    protected void StopWaitingForCell()
    {
        if (_inputManager.Alive() && _inputManager.OnDown?.Target == this)
            _inputManager.OnDown = _levelPresenter.Alive() ? _levelPresenter.HandleClick : null;
        if (_netService.OnCellClick?.Target != this)
            return;
        _netService.OnCellClick = _levelPresenter.Alive() ? _levelPresenter.HandleNetClick : null;
        StopHandleOperationData();
    }

    private static bool HasColour(CellView cell) => cell.MatchItem is { ColorType: not (ColorType.None or ColorType.Any) };
}
