using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Swaps the pieces of any two cells that the player taps.</summary>
public class TeleportView() : ActingPerksView("ExecuteTeleport", "VS_perks_teleport.wav")
{
    private static readonly ItemType[] Unmoved =
        [ItemType.Bomberman, ItemType.Bat, ItemType.Soccer, ItemType.ChineseBrush, ItemType.WhitePiece, ItemType.Compass];

    [Field] private float _teleportDelay = 0.2f;
    [Field] private float _showupDelay = 0.6f;
    [Field] private float _lightsHideDelay = 0.6f;

    private CellView? _cell0;

    protected override bool IsTakenBackByClick => true;

    protected override bool IsPickable(CellView cell) =>
        cell != _cell0 && cell.MatchItem is { } item && !Unmoved.Contains(item.ItemType);

    public override void StartCheckingClick()
    {
        WaitForCell();
        if (_netService.IsSelfTurn() && _inputManager.Alive())
            (_inputManager.OnSwipe, _inputManager.OnSwipeDir) = (null, null);
    }

    public override void OnClickCell(Transform tsfm)
    {
        if (Picked(tsfm) is not { } cell)
            return;
        VLDebug.Log($"Click Cell:{tsfm.Name}");
        if (!isPassive)
            _netService.SyncClickCell(cell.X, cell.Y);
        _levelPresenter.HandleClick(tsfm);
        if (!Take(cell, FXType.FX_CommonLight_Blue))
            return;
        _levelPresenter.BindInputSwipe();
        _levelPresenter.BindInputSwipeDir();
        _match3Controller?.StopCheckInput();
    }

    public override void OnNetClickCell(CellClickData data)
    {
        if (Picked(data) is not { } cell)
            return;
        ShowOtherPick(cell);
        Take(cell, FXType.FX_CommonLight_Red);
    }

    protected override void Work()
    {
        _levelPresenter.IsModeExtraMoveAvailable = true;
        _cell0 = null;
        StartCheckingClick();
        ShowTip();
    }

    /// <summary>True once the second cell is taken.</summary>
    private bool Take(CellView cell, FXType light)
    {
        Light(cell, light);
        if (_cell0 is not { } first)
        {
            _cell0 = cell;
            return false;
        }
        StopWaitingForCell();
        Routines.Start(IETeleport(first, cell), Object);
        return true;
    }

    private IEnumerator IETeleport(CellView cell0, CellView cell1)
    {
        SignalBus.OnPlayAudio?.Invoke("VS_perks_teleport");
        SignalBus.OnPauseTime?.Invoke();
        IsCancelAvailable = false;
        ShowConfirmed();
        yield return null;
        FadeOutTip();
        yield return Wait.Seconds(_teleportDelay);
        if (cell0.MatchItem is { } item0 && cell1.MatchItem is { } item1)
        {
            item0.PlayAnim("Disappear");
            item1.PlayAnim("Disappear");
            yield return Wait.Seconds(_showupDelay);
            Put(item0, cell1);
            Put(item1, cell0);
        }
        yield return Wait.Seconds(_lightsHideDelay);
        FinishPerks();
    }

    private static void Put(ItemView item, CellView cell)
    {
        if (item.transform.Alive())
            item.transform.Position = cell.Position;
        (item.Cell, cell.MatchItem) = (cell, item);
        item.PlayAnim("Showup");
    }
}
