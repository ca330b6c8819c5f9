using System.Text.Json;
using Vellaro.Server.Store;

namespace Vellaro.Server.Hall;

/// One request while it is answered. What it changes of the player and of battles is kept at its end.
internal sealed class Call(World world, Player player, JsonElement body)
{
    private readonly List<BattleRecord> _battles = [];

    public World World => world;
    public Player Player => player;

    public int Number(string key, int otherwise = 0) => Find(key, JsonValueKind.Number) is { } value
        ? value.TryGetInt32(out var n) ? n : throw new Refusal(Refusal.BadRequest, $"{key} is out of range") : otherwise;

    /// No longer than allowed.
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

    public BattleRecord? FindBattle(string room)
    {
        if (world.Database.FindBattle(room) is { } battle)
            _battles.Add(battle);
        return _battles.Find(b => b.Room == room);
    }

    public void Add(BattleRecord battle) => _battles.Add(battle);

    public void Save()
    {
        if (player != null)
            world.Database.Save(player);
        _battles.ForEach(world.Database.Save);
    }

    private JsonElement? Find(string key, JsonValueKind kind) =>
        body.ValueKind == JsonValueKind.Object && body.TryGetProperty(key, out var value) && value.ValueKind == kind ? value : null;
}
