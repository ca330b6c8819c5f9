using System.Security.Cryptography;

namespace Vellaro.Server.Hall;

/// The computer's players. Clients treat all ids up to 100000 as theirs.
internal sealed record Computer(long Id)
{
    public const int LastId = 100_000;
    public const string Team = "Computer";

    private static readonly string[] Names =
        ["Maple", "Otis", "Juniper", "Wren", "Hugo", "Clover", "Basil", "Nova", "Pepper", "Finn", "Opal", "Rusty", "Willa", "Gus", "Iris", "Moss"];

    private static readonly string[] Countries = ["US", "CA", "BR", "DE", "FR", "GB", "IN", "IT", "JP", "KR", "NL", "NO", "PL", "PT", "ES", "SE"];

    public string Uid => Id.ToString();
    public string Name => Names[Id % Names.Length];
    public string Country => Countries[Id * 7 % Countries.Length];
    public string Picture => Accounts.Picture(Id);
    public object Avatar => new { avatar = Picture, avatarFrame = Country, frame = 0 };
    public int Cups => Wins * 12 / 10 * 10;
    public int Stars => Wins * 2;

    private int Battles => (int)(Id * 37 % 900) + 20;
    private int Wins => Battles * (int)(45 + Id % 20) / 100;

    public static Computer Any() => new(RandomNumberGenerator.GetInt32(1, LastId + 1));

    /// Null for the id of a real player.
    public static Computer? Find(string uid) => long.TryParse(uid, out var id) && id is > 0 and <= LastId ? new Computer(id) : null;

    /// Derived from the id alone, so that it is always the same.
    public object Describe()
    {
        var best = (int)(Id * 13 % 90) + 90;
        return new
        {
            uid = Uid,
            nickName = Name,
            icon = "",
            countryCode = Country,
            cup = Cups,
            winCount = Wins,
            totalGameCount = Battles,
            currentWinCount = (int)(Id % 4),
            longWinCount = (int)(Id % 7) + 3,
            totalStar = Stars,
            maxScore = best,
            avgScore = best * 6 / 10,
            avatar = Avatar,
            likeNumList = Array.Empty<string>(),
            monthlyCardLevel = 0,
            teamName = Team,
        };
    }
}
