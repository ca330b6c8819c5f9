namespace Vellaro.Match3.Presenters;

/// <summary>The screen for two team mates playing for a shared score: the usual one, but a script handles the scores and the end.</summary>
public class UITeamSoloPresenter : UIBattlePresenter
{
    public override void Init()
    {
        base.Init();
        InitLua();
    }

    public void InitLua() => CallLua("InitLua");
    public override void ShowMatchOverAni() => CallLua("ShowMatchOverAni");
    public override void Match3_OnAddScore1(bool isUser) => CallLua("Match3_OnAddScore1", isUser);
    public override void Match3_OnAddScore(bool isUser, int score) => CallLua("Match3_OnAddScore", isUser, score);

    /// <summary>A tap and the timer both request the result, but it opens only once.</summary>
    public override void ShowBattleResult()
    {
        SignalBus.OnOpenResult -= ShowBattleResult;
        CallLua("ShowBattleResult");
    }
}
