namespace Vellaro.Match3.Views;

// No template uses these, but scripts may.

/// <summary>Opens the win streak window.</summary>
public class UIWinStreakBtn : MonoBase
{
    [Field] public Button? _winStreakbtn;
    [Field] public Label? _winStreakTime;
    [Field] public SceneObject? _uiWinActicityRedPoint;

    public Tween? _winActiveBtnTimeDown;
    public RewardActivityResult? _uIWinStreakactive;

    public override void Init()
    {
        base.Open();
        CallLua("Init");
    }

    public override void Close() => CallLua("Close");
    public void CloseVictoryView() => CallLua("CloseVictoryView");

    protected override void OnDestroyed()
    {
        SignalBus.OnCloseVictory -= CloseVictoryView;
        base.OnDestroyed();
    }
}
