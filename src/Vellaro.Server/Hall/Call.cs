using System.Text.Json;
using Vellaro.Server.Players;

namespace Vellaro.Server.Hall;

/// A request being answered. Its changes to players and battles are saved at the end.
internal sealed class Call
{
    private readonly Dictionary<long, Player> _others = [];
    private readonly List<BattleRecord> _battles = [];
    private readonly JsonElement _body;

    /// Brings the player up to date with the calendar.
    public Call(World world, Player? player, JsonElement body = default)
    {
        (World, Player, _body, Time) = (world, player!, body, new Calendar(world.Now));
        if (player != null)
            Days.CatchUp(this);
    }

    public World World { get; }

    /// Where this client reaches the server, such as "http://127.0.0.1:20000".
    public string Here { get; init; } = "";

    /// For lists that refer to players' pictures by address.
    public string PictureOf(string name) => $"{Here}/pictures/{name}.png";

    /// Null for requests that need no login.
    public Player Player { get; }
    public Calendar Time { get; }

    public int Number(string key, int otherwise = 0) => Find(key, JsonValueKind.Number) is { } value
        ? value.TryGetInt32(out var n) ? n : throw new Refusal(Refusal.BadRequest, $"{key} is out of range") : otherwise;

    /// Refuses texts that are too long.
    public string Text(string key, int longest = 64)
    {
        try
        {
            return Find(key, JsonValueKind.String)?.GetString() is not { } text ? ""
                : text.Length <= longest ? text : throw new Refusal(Refusal.BadRequest, $"{key} is too long");
        }
        catch (InvalidOperationException)
        {
            throw new Refusal(Refusal.BadRequest, $"{key} holds half a letter");
        }
    }

    public bool Flag(string key) => Find(key, JsonValueKind.True) != null;

    public int[] Numbers(string key, int most) => Find(key, JsonValueKind.Array) is not { } list ? []
        : list.GetArrayLength() <= most && list.EnumerateArray().All(e => e.ValueKind == JsonValueKind.Number && e.TryGetInt32(out _))
            ? [.. list.EnumerateArray().Select(e => e.GetInt32())] : throw new Refusal(Refusal.BadRequest, $"{key} does not read");

    /// Another player, or this one: always the same object for the same id.
    public Player? FindPlayer(long id)
    {
        if (id == Player?.Id)
            return Player;
        if (!_others.TryGetValue(id, out var other) && World.Database.FindPlayer(id) is { } found)
            _others[id] = other = found;
        return other;
    }

    /// For changes made to another player in passing.
    public Call For(Player other) => new(World, other) { Here = Here };

    public BattleRecord? FindBattle(string room)
    {
        if (_battles.All(b => b.Room != room) && World.Database.FindBattle(room) is { } battle)
            _battles.Add(battle);
        return _battles.Find(b => b.Room == room);
    }

    public void Add(BattleRecord battle) => _battles.Add(battle);

    public void Save()
    {
        if (Player != null)
            World.Database.Save(Player);
        foreach (var other in _others.Values)
            World.Database.Save(other);
        _battles.ForEach(World.Database.Save);
    }

    private JsonElement? Find(string key, JsonValueKind kind) =>
        _body.ValueKind == JsonValueKind.Object && _body.TryGetProperty(key, out var value) && value.ValueKind == kind ? value : null;
}
