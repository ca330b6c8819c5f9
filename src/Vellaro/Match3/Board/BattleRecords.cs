namespace Vellaro.Match3;

/// <summary>A skull on the board, and whether a skill put it there.</summary>
public class SkullGo
{
    public SceneObject? Go;
    public bool IsCreatedBySkill;
}

/// <summary>Who is ready for the next round.</summary>
public class RoundReady
{
    public bool IsUserReady;
    public bool IsServerReady;
    public bool IsAnimReady;

    public void Reset() => IsUserReady = IsServerReady = IsAnimReady = false;
}

public class BattleEnd
{
    public bool IsServerReady;
    public bool IsAnimReady;

    public void Reset() => IsServerReady = IsAnimReady = false;
}
