using System.Text.Json;
using Vellaro.Server.Players;

namespace Vellaro.Server.Hall;

/// <summary>A request being answered. Its changes to players and battles are saved at the end.</summary>
internal sealed class Call
{
    private readonly Dictionary<long, Player> _others = [];
    private readonly List<BattleRecord> _battles = [];
    private readonly JsonElement _body;

    /// <summary>Brings the player up to date with the calendar.</summary>
    public Call(World world, Player? player, JsonElement body = default)
    {
        (World, Player, _body, Time) = (world, player!, body, new Calendar(world.Now));
        if (player != null)
            Days.CatchUp(this);
    }

    public World World { get; }

    /// <summary>Where this client reaches the server, such as "http://127.0.0.1:20000".</summary>
    public string Here { get; init; } = "";

    /// <summary>For lists that refer to players' pictures by address.</summary>
    public string PictureOf(string name) => $"{Here}/pictures/{name}.png";

    /// <summary>Null for requests that need no login.</summary>
    public Player Player { get; }
    public Calendar Time { get; }

    public int Number(string key, int otherwise = 0) => Find(key, JsonValueKind.Number) is { } value
        ? value.TryGetInt32(out var n) ? n : throw new Refusal(Refusal.BadRequest, $"{key} is out of range") : otherwise;

    /// <summary>Refuses texts that are too long.</summary>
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

    /// <summary>Another player, or this one: always the same object for the same id.</summary>
    public Player? FindPlayer(long id)
    {
        if (id == Player?.Id)
            return Player;
        if (!_others.TryGetValue(id, out var other) && World.Database.FindPlayer(id) is { } found)
            _others[id] = other = found;
        return other;
    }

    /// <summary>For changes made to another player in passing.</summary>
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
