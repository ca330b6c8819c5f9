namespace Vellaro.Match3.Views;

/// <summary>The banner of the rumble mode. Its script decides what it shows.</summary>
public class UIRumbleRoundTipView : UIRoundTipView
{
    [Field] private LuaObjectBehaviour? _luaObjectBehaviour;

    private LuaObjectBehaviour? Lua => (_luaObjectBehaviour ??= GetComponent<LuaObjectBehaviour>()).OrNone();

    /// <summary>The banner isn't shown yet, and scripts are only bound by then.</summary>
    public override void Init()
    {
        Lua?.InitBinder();
        Lua?.CallAction("Init");
    }

    public override void ShowTip(bool isUser, int roundIndex, int sideIndex, int totalRound, Action? onComplete) =>
        Lua?.CallAction("ShowTip", isUser, roundIndex, sideIndex, totalRound, onComplete);

    public override void HideTip(Action? onComplete) => Lua?.CallAction("HideTip", onComplete);
    public override void ShowWaiting() => Lua?.CallAction("ShowWaiting");
    public override void StopWaitingCount() => Lua?.CallAction("StopWaitingCount");

    protected override void OnDestroyed() => Routines.StopAll(Object);
}
