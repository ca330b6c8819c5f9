namespace Vellaro.Match3.Presenters;

/// <summary>The screen for battles without a rival.</summary>
public class UISoloPresenter : ScriptedBattlePresenter
{
    public override void UpdateStepEffect() => CallLua("UpdateStepEffect");
}
