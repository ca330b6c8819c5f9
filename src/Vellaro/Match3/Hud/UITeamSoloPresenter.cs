namespace Vellaro.Match3.Presenters;

/// The screen of a battle that two team mates play for one score: the usual one, with scores and end of the script's own.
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

    /// A tap and the timer both ask for the result; it opens once.
    public override void ShowBattleResult()
    {
        SignalBus.OnOpenResult -= ShowBattleResult;
        CallLua("ShowBattleResult");
    }
}
