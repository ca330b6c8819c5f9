using Vellaro.Server.Store;

namespace Vellaro.Server.Hall;

/// Who the players are.
internal static class Accounts
{
    private const int ShortestDeviceId = 8;
    private const int LongestName = 24;
    private const int Pictures = 12;

    /// The lessons are passed from this level on.
    private const int TutorialLevel = 5;

    /// The flag of players whose system names no country.
    private const string DefaultRegion = "US";

    /// A device that is seen for the first time brings a new player.
    public static object LogIn(Call call)
    {
        var (database, device) = (call.World.Database, call.Text("deviceId", 200));
        if (device.Length < ShortestDeviceId)
            throw new Refusal(Refusal.BadRequest, "The device has no id");
        var player = database.FindPlayerOfDevice(device);
        if (player == null)
        {
            player = NewPlayer(call);
            database.AddPlayer(player, device);
            player.Name = $"Player {player.Id}";
            player.Avatar = Picture(player.Id);
        }
        // Others see the flag that the player's own screen shows.
        player.Region = call.Text("regionCode") is { Length: > 0 } region ? region : DefaultRegion;
        player.Language = call.Text("languageId");
        database.Save(player);
        call.World.Matches.Restart(player.Id);
        var token = World.NewSecret();
        database.OpenSession(token, player.Id);
        return Record(player, token, call.World.Now);
    }

    public static object Describe(Call call)
    {
        var player = long.TryParse(call.Text("matchUid"), out var id) ? call.World.Database.FindPlayer(id) : call.Player;
        if (player == null)
            throw new Refusal(Refusal.Unknown, "There is no such player");
        return new
        {
            uid = player.Uid,
            nickName = player.Name,
            icon = player.Icon,
            countryCode = player.Region,
            cup = player.Cups,
            winCount = player.Wins,
            totalGameCount = player.Battles,
            currentWinCount = player.WinsInARow,
            longWinCount = player.LongestRow,
            totalStar = player.Stars,
            maxScore = player.BestScore,
            avgScore = player.Battles == 0 ? 0 : player.ScoreInAll / player.Battles,
            avatar = Avatar(player),
            likeNumList = Array.Empty<string>(),
            teamName = Teams.Name,
        };
    }

    public static object ChangeName(Call call)
    {
        var name = string.Concat(call.Text("nickName").Where(c => !char.IsControl(c))).Trim();
        if (name.EnumerateRunes().Count() is 0 or > LongestName)
            throw new Refusal(Refusal.BadRequest, $"A name has 1 to {LongestName} letters");
        call.Player.Name = name;
        if (call.Text("icon") is not "" and var icon)
            call.Player.Icon = icon;
        return new { code = 200 };
    }

    public static object ChangeAvatar(Call call)
    {
        // Other players load what is named here: it must be one of the game's own pictures.
        if (call.Text("avatar") is not "" and var avatar)
            call.Player.Avatar = Enumerable.Range(0, Pictures).Any(number => Picture(number) == avatar) ? avatar
                : throw new Refusal(Refusal.BadRequest, "There is no such picture");
        if (int.TryParse(call.Text("frame"), out var frame))
            call.Player.Frame = frame;
        return Avatar(call.Player);
    }

    public static object Avatar(Player player) => new { avatar = player.Avatar, avatarFrame = player.Region, frame = player.Frame };

    /// One of the game's own pictures.
    public static string Picture(long number) => $"Avatar_{number % Pictures + 1}";

    private static Player NewPlayer(Call call)
    {
        var player = new Player { Created = call.World.Now, Coins = 1500 };
        foreach (var card in call.World.Tables.Cards.Values.Where(card => card.IsPlayable))
            player.Cards[card.Id] = 1;
        foreach (var perk in call.World.Tables.Perks.Values.Where(perk => perk.IsFree))
            player.Perks[perk.Id] = 1;
        player.Perks[203] = 10;
        player.Goods[Lobby.Spin] = 1;
        return player;
    }

    private static object Record(Player player, string token, long now) => new
    {
        token,
        tutorialLevel = TutorialLevel,
        uid = player.Uid,
        nickName = player.Name,
        icon = player.Icon,
        city = player.Region,
        language = player.Language,
        isNew = !player.HasEntered,
        systemTime = now,
        avatar = Avatar(player),
        currentWinCount = player.WinsInARow,
        defeatedCount = player.LossesInARow,
        totalGameCount = player.Battles,
        countyBlackList = Array.Empty<string>(),
        teamName = Teams.Name,
        team = new
        {
            create_time = player.Created.ToString(),
            uid = player.Uid,
            tid = Teams.Id,
            coin = player.Coins,
            g_cup = player.Cups,
            max_cup = player.MaxCups,
            g_star = player.Stars,
        },
    };
}

/// All players of this machine are one team, so that its chat joins them.
internal static class Teams
{
    public const long Id = 1;
    public const string Name = "This house";
}
