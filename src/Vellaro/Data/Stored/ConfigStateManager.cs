namespace Vellaro.Match3.Managers;

public enum TransitionStatusType
{
    None,
    Language,
    FacebookBinding,
    ReLogin,
}

public enum BattleResultType
{
    None,
    Win,
    Lose,
}

/// <summary>State that outlives the battle's scene, and the perks in use.</summary>
public class ConfigStateManager : Singleton<ConfigStateManager>
{
    private readonly Dictionary<PerksType, int> _perksUseCounter = [];

    public TransitionStatusType TransitionStatusType;
    public BattleType BattleType = BattleType.None;
    public BattleResultType BattleResultType;
    public PlayerData User = new();
    public PlayerData Other = new();

    public void UsePerks(PerksType perksType) => _perksUseCounter[perksType] = _perksUseCounter.GetValueOrDefault(perksType) + 1;
    public void FinishPerks() => _perksUseCounter.Clear();
    public bool IsPerksUsing(PerksType perksType) => _perksUseCounter.GetValueOrDefault(perksType) > 0;
    public bool IsPerksUsing() => _perksUseCounter.Values.Any(count => count > 0);

    public void RecordPlayersResult(PlayerData user, PlayerData other)
    {
        User = Copy(user);
        Other = Copy(other);
    }

    private static PlayerData Copy(PlayerData side) => new()
    {
        UserId = side.UserId,
        NickName = side.NickName,
        Icon = side.Icon,
        Score = side.Score,
    };
}
