using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>How a perk gets its cell: from the player's tap, or from the other side.</summary>
public partial class BasePerksView
{
    public virtual void StartCheckingClick()
    {
        if (!DoneByScript())
            WaitForCell();
    }

    public override void OnClickCell(Transform tsfm)
    {
        if (DoneByScript(tsfm))
            return;
        if (Picked(tsfm) is not { } cell)
            return;
        ShowOwnPick(cell, tsfm, !isPassive);
        Continue(cell);
    }

    public override void OnNetClickCell(CellClickData data)
    {
        if (DoneByScript(data))
            return;
        if (Picked(data) is not { } cell)
            return;
        ShowOtherPick(cell);
        Continue(cell);
    }

    /// <summary>What the perk does once its cell is known.</summary>
    public virtual IEnumerator IEContinuePerks(CellView cell)
    {
        yield return null;
    }

    /// <summary>Whether the computer should use the perk now.</summary>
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

    private void Continue(CellView cell)
    {
        StopWaitingForCell();
        Routines.Start(IEContinuePerks(cell), Object);
    }
}
