namespace Vellaro.Server.Hall;

/// The leaderboards of players and teams.
internal static class Rankings
{
    public const int Longest = 1000;

    /// Rankings with fewer people than this also show this many of the computer's players.
    private const int Regulars = 20;

    /// Higher ids only repeat the lower ones.
    private static readonly Computer[] Computers = [.. Enumerable.Range(1, 5000).Select(id => new Computer(id)).OrderBy(computer => computer.UsualCups)];

    /// The name of the requested ranking.
    public static string NameOf(Call call) => call.Text("type") == "team" ? "teams" : $"players {call.Text("language")}";

    public static object List(Call call) => call.Text("type") == "team" ? Teams.Rank(call) : Players(call, call.Text("language"));

    /// `language`: only players who speak it; empty for all.
    private static object Players(Call call, string language)
    {
        var players = call.World.Database.BestPlayers(Longest, language);
        var teams = new Dictionary<long, string>();
        string TeamOf(long team) => teams.TryGetValue(team, out var name) ? name : teams[team] = Teams.NameOf(call, team);
        var rows = players.Select(player => new RankRow(player.Uid, player.Name, call.PictureOf(player.Avatar), player.Cups, player.Stars,
            TeamOf(player.Team), player.Country, player.Team, Accounts.Avatar(player), MonthCard.Level(player, call.Time.Now)));
        var others = (players.Count < Regulars ? RegularsOf(language) : []).Select(computer => new RankRow(computer.Uid, computer.Name,
            call.PictureOf(computer.Picture), computer.CupsAt(call.Time.Now), computer.Stars, Computer.Team, computer.Country, 0, computer.Avatar, 0));
        return new { updateTime = call.Time.Now, rankList = rows.Concat(others).OrderByDescending(row => row.g_cup) };
    }

    /// Always the same ones, whoever joins, with different names. The weak are closer together, so there is somebody to
    /// overtake.
    private static IEnumerable<Computer> RegularsOf(string language)
    {
        var (there, names) = (Computers.Where(computer => computer.Speaks(language)).ToArray(), new HashSet<string>());
        return Enumerable.Range(0, Regulars).Select(i => there.Skip(i * i * there.Length / (Regulars * Regulars)).First(computer => names.Add(computer.Name)));
    }

    /// Uses the names that the client expects.
    private sealed record RankRow(string uid, string nick_name, string u_icon, int g_cup, int g_star, string t_name, string t_city, long tid, object avatar, int monthlyCardLevel);
}
