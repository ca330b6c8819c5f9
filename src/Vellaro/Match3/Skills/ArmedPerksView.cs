using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>A perk that changes its side's next move. It waits in a slot that is called when the move counts, and is inactive while
/// the other side moves, on both devices.</summary>
public abstract class ArmedPerksView(string name) : ActingPerksView(name)
{
    private const float ShownSeconds = 1f;

    /// <summary>True until the move that it changes, even while the perk is inactive.</summary>
    private bool _isArmed;

    protected override bool IsTakenBackByClick => true;
    public override bool CanTakeBack => _isArmed;
    protected override bool HoldsBattle => false;

    protected abstract Action? Slot { get; set; }

    public override void ExecutePerks() => Arm(false);

    public override void CancelPerks()
    {
        if (!_isArmed)
            return;
        Run.Cut();
        StopWaitingForCell();
        _levelPresenter.FadeHideMask(_startDarkDuration);
        ReturnIconLater();
        FadeOutTip();
        TellTakenBack();
    }

    /// <summary>Arming it once is enough.</summary>
    public override bool CheckAIInput() => !_isArmed && base.CheckAIInput();

    protected void Arm(bool passive)
    {
        BeginRun();
        // Scripts may arm it while the pieces are moving.
        var isAwaited = _match3Controller?.FsmOwner.CurStateName == Defines.FSMState.CheckInputState;
        _isArmed = true;
        Run.AtEnd(Disarm);
        Run.AtEnd(() => _isArmed = false);
        SignalBus.OnTurnChange += FollowTurn;
        Run.AtEnd(() => SignalBus.OnTurnChange -= FollowTurn);
        Begin(passive);
        if (passive)
            SignalBus.OnPerks?.Invoke();
        if (isAwaited)
            SignalBus.OnBack?.Invoke();
    }

    protected override void Work()
    {
        IsCancelAvailable = false;
        ShowTip();
        Slot = Apply;
    }

    private void FollowTurn()
    {
        if (IsSelf == _netService.IsSelfTurn())
        {
            _levelPresenter.FadeShowMask(_startDarkDuration);
            SetIconFront();
            Work();
            return;
        }
        Disarm();
        _levelPresenter.FadeHideMask(_startDarkDuration);
        ReturnIconLater();
        FadeOutTip();
    }

    private void Disarm()
    {
        if (Slot?.Target == this)
            Slot = null;
    }

    /// <summary>The move counts, so the perk is used up.</summary>
    private void Apply()
    {
        Run.End();
        if (!isPassive)
            _perksPresenter.UseUp(this);
        Routines.Start(IEContinuePerks(), Object);
    }

    protected override IEnumerator IEContinuePerks()
    {
        ShowConfirmed();
        yield return Wait.Seconds(ShownSeconds);
        FadeOutTip();
        _levelPresenter.FadeHideMask(_startDarkDuration);
        ReturnIconLater();
        ClickState = Types.PerksBtnClickType.NonClicked;
        if (!isPassive)
            OnFinish?.Invoke(this);
    }
}

/// <summary>The side's next match counts twice.</summary>
public class DoubleScoreView() : ArmedPerksView("ExecuteDoubleScore")
{
    protected override Action? Slot { get => SignalBus.OnDoubleScore; set => SignalBus.OnDoubleScore = value; }

    /// <summary>Without the button, only a script can run it.</summary>
    public override void PassiveExecutePerks() => DoneByScript();
}

/// <summary>The next move costs no step.</summary>
public class FreeMoveView() : ArmedPerksView("ExecuteFreeMove")
{
    protected override Action? Slot { get => SignalBus.OnStepDecrease; set => SignalBus.OnStepDecrease = value; }

    /// <summary>The other device has to know that the move is free.</summary>
    public override void PassiveExecutePerks()
    {
        if (DoneByScript())
            return;
        _netService.SyncPerks(PerksId, PerksIndex);
        Arm(true);
    }
}
