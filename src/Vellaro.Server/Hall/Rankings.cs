namespace Vellaro.Server.Hall;

/// <summary>The leaderboards of players and teams.</summary>
internal static class Rankings
{
    public const int Longest = 1000;

    /// <summary>Rankings with fewer people than this also show this many of the computer's players.</summary>
    private const int Regulars = 20;

    /// <summary>Higher ids only repeat the lower ones.</summary>
    private static readonly Computer[] Computers = [.. Enumerable.Range(1, 5000).Select(id => new Computer(id)).OrderBy(computer => computer.UsualCups)];

    /// <summary>The name of the requested ranking.</summary>
    public static string NameOf(Call call) => call.Text("type") == "team" ? "teams" : $"players {call.Text("language")}";

    public static object List(Call call) => call.Text("type") == "team" ? Teams.Rank(call) : Players(call, call.Text("language"));

    /// <summary>`language`: only players who speak it; empty for all.</summary>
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

    /// <summary>Always the same ones, whoever joins, with different names. The weak are closer together, so there is somebody to
    /// overtake.</summary>
    private static IEnumerable<Computer> RegularsOf(string language)
    {
        var (there, names) = (Computers.Where(computer => computer.Speaks(language)).ToArray(), new HashSet<string>());
        return Enumerable.Range(0, Regulars).Select(i => there.Skip(i * i * there.Length / (Regulars * Regulars)).First(computer => names.Add(computer.Name)));
    }

    /// <summary>Uses the names that the client expects.</summary>
    private sealed record RankRow(string uid, string nick_name, string u_icon, int g_cup, int g_star, string t_name, string t_city, long tid, object avatar, int monthlyCardLevel);
}
