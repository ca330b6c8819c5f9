using System.Net.WebSockets;
using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>How a skill gets its target cell: from the player's own tap, from the other device, or from the computer's choice,
/// which is replayed like a received one.</summary>
public partial class BaseSkillView
{
    private const float AIThinkSeconds = 1f;

    public virtual void StartCheckingClick()
    {
        if (DoneByScript())
            return;
        WaitForCell();
        CheckAIInput();
    }

    public override void OnClickCell(Transform tsfm)
    {
        if (DoneByScript(tsfm))
            return;
        if (Picked(tsfm) is not { } cell)
            return;
        Hud?.UserView.IneractiveCancelBtn(false);
        ShowOwnPick(cell, tsfm);
        StopWaitingForCell();
        Routines.Start(IEContinueCard(cell), Object);
        BattleLogActiveSkill();
    }

    public override void OnNetClickCell(CellClickData cellClickData)
    {
        if (DoneByScript(cellClickData))
            return;
        if (Picked(cellClickData) is not { } cell)
            return;
        StopWaitingForCell();
        ShowOtherPick(cell);
        Routines.Start(IEContinueCard(cell), Object);
    }

    /// <summary>What the skill does once its cell is known.</summary>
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

    /// <summary>Picks any piece. Game/Battle/ComputerSkills replaces this with a better aim, if it finds one.</summary>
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
}
