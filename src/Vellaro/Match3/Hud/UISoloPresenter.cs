namespace Vellaro.Match3.Presenters;

/// The screen for battles without a rival.
public class UISoloPresenter : ScriptedBattlePresenter
{
    public override void UpdateStepEffect() => CallLua("UpdateStepEffect");
}
