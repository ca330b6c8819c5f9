namespace Vellaro.Match3.Presenters;

/// <summary>The screen for battles with a skill in every turn.</summary>
public class UIRumblePresenter : ScriptedBattlePresenter
{
    public override UIPlayerView UserView => Ask<UIPlayerView>("GetUserView", () => null!);

    public override Vector3 GetUserScoreDynamicWorldPos() => CallLua<Vector3>("GetUserScoreDynamicWorldPos");
    public override Vector3 GetUserMultipleTextDynamicWorldPos() => CallLua<Vector3>("GetUserMultipleTextDynamicWorldPos");

    /// <summary>These determine the size of the board, so it must stay usable even if a script fails.</summary>
    public override Vector3 Get1080Scale() => Ask("Get1080Scale", () => new Vector3(WorldWidth, 2f * _mainCamera.Size, 1f));
    public override float GetBottomViewportHeight() => Ask("GetBottomViewportHeight", () => 1f);

    private R Ask<R>(string name, Func<R> otherwise)
    {
        try
        {
            return BoundScript is { } script ? script.CallFunc<R>(name)! : default!;
        }
        catch (Exception e)
        {
            VLDebug.LogWarning(e);
            return otherwise();
        }
    }
}
