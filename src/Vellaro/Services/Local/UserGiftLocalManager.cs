namespace Vellaro.Match3.Managers;

/// What this device remembers of the player's day.
public class UserGiftLocalManager : Singleton<UserGiftLocalManager>
{
    private const string GamesPlayed = "gift_game_played";

    public int GetUserGamePlayed() => Preferences.GetInt(GamesPlayed);
    public void SetUserGamePlayed() => Preferences.SetInt(GamesPlayed, GetUserGamePlayed() + 1);
}
