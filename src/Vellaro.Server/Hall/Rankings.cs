namespace Vellaro.Server.Hall;

/// The leaderboards of players and teams.
internal static class Rankings
{
    public const int Longest = 1000;

    /// Rankings with fewer players are filled up with the computer's.
    private const int Full = 20;

    /// The computer's players, weakest first; higher ids only repeat them.
    private static readonly Lazy<Computer[]> Computers = new(() => [.. Enumerable.Range(1, 900).Select(id => new Computer(id)).OrderBy(computer => computer.Cups)]);

    /// Which of the rankings a request is for.
    public static string NameOf(Call call) => call.Text("type") == "team" ? "teams" : $"players {call.Text("language")}";

    public static object List(Call call) => call.Text("type") == "team" ? Teams.Rank(call) : Players(call, call.Text("language"));

    /// `language`: only players who speak it; empty for all.
    private static object Players(Call call, string language)
    {
        var players = call.World.Database.BestPlayers(Longest, language);
        var teams = new Dictionary<long, string>();
        string TeamOf(long team) => teams.TryGetValue(team, out var name) ? name : teams[team] = Teams.NameOf(call, team);
        var rows = players.Select(player => new RankRow(player.Uid, player.Name, call.World.PictureOf(player.Avatar), player.Cups, player.Stars,
            TeamOf(player.Team), player.Country, player.Team, Accounts.Avatar(player), MonthCard.Level(player, call.Time.Now)));
        // Closer together among the weak, so that there is always somebody to overtake.
        var others = Enumerable.Range(0, Math.Max(0, Full - players.Count)).Select(i => Computers.Value[i * i * Computers.Value.Length / (Full * Full)])
            .Select(computer => new RankRow(computer.Uid, computer.Name, call.World.PictureOf(computer.Picture), computer.Cups, computer.Stars,
                Computer.Team, computer.Country, 0, computer.Avatar, 0));
        return new { updateTime = call.Time.Now, rankList = rows.Concat(others).OrderByDescending(row => row.g_cup) };
    }

    /// Uses the names that the client expects.
    private sealed record RankRow(string uid, string nick_name, string u_icon, int g_cup, int g_star, string t_name, string t_city, long tid, object avatar, int monthlyCardLevel);
}
