using System.Security.Cryptography;
using Vellaro.Server.Battle;
using Vellaro.Server.Chat;
using Vellaro.Server.Content;
using Vellaro.Server.Store;

namespace Vellaro.Server;

/// What all parts of the server share.
internal sealed class World(Database database, GameTables tables, TimeProvider clock, ILogger log)
{
    private readonly long _start = clock.GetTimestamp();

    /// Held by whoever reads or changes anything: players, battles and rooms belong together, and a house has few guests.
    public Lock Turn => database.Turn;

    public Database Database => database;
    public GameTables Tables => tables;
    public TimeProvider Clock => clock;
    public ILogger Log => log;
    public Presence Presence => field ??= new(this);
    public RuleBook Rules { get; } = new(tables);
    public bool IsForDevelopers { get; init; }

    /// Where clients reach this server, such as "http://127.0.0.1:20000".
    public string Address { get; set; } = "";

    /// For lists that know players' pictures by address.
    public string PictureOf(string name) => $"{Address}/pictures/{name}.png";

    public BattleRelay Matches { get; set; } = null!;
    public ChatServer Chat { get; set; } = null!;

    /// Milliseconds, as clients know time.
    public long Now => clock.GetUtcNow().ToUnixTimeMilliseconds();

    /// Of this run, for waits: a computer that slept, or whose clock was set, makes nobody late.
    public TimeSpan Uptime => clock.GetElapsedTime(_start);

    /// For a battle's generator, which 0 and 2147483647 would bring to a stand.
    public static int NewSeed() => RandomNumberGenerator.GetInt32(1, int.MaxValue);

    public static string NewSecret() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));
}
