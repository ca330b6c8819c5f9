namespace Vellaro.Match3.Managers;

/// What this device remembers of the player's day.
public class UserGiftLocalManager : Singleton<UserGiftLocalManager>
{
    private const string GamesPlayed = "gift_game_played";
    private const string GiftDay = "gift_day";
    private const string TriggerId = "gift_trigger_id";
    private static readonly string[] DailyCounts =
        [GamesPlayed, "gift_select_show", "UpCupLevelGiftView", "friend_send_coins_tip", "ad_bonus_redPoint", "card_fusion_day_tip"];

    /// A new day starts afresh.
    public void Init()
    {
        if (!NewDay.HasCome(GiftDay))
            return;
        Preferences.SetInt(TriggerId, -1);
        foreach (var count in DailyCounts)
            Preferences.SetInt(count, 0);
        LocalDataManager.Instance.ResetAdCardTimes();
    }

    public int GetUserGamePlayed() => Preferences.GetInt(GamesPlayed);
    public void SetUserGamePlayed() => Preferences.SetInt(GamesPlayed, GetUserGamePlayed() + 1);
}
