namespace Vellaro.Match3.Presenters;

/// The screen of a battle without a rival.
public class UISoloPresenter : ScriptedBattlePresenter
{
    public override void UpdateStepEffect() => CallLua("UpdateStepEffect");
}
