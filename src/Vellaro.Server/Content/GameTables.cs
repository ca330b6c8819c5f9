using System.Text.Json;
using KeraLua;

namespace Vellaro.Server.Content;

/// The designers' tables, read out of the very content that the clients get: what a character needs, what things cost.
internal sealed class GameTables(string folder)
{
    private readonly Lazy<Dictionary<int, Card>> _cards = new(() => Read(folder, "card_config", ["id", "price", "charge", "release"])
        .ToDictionary(row => row[0], row => new Card(row[0], row[1], (short)row[2], row[3] == 1)));
    private readonly Lazy<Dictionary<int, Perk>> _perks = new(() => Read(folder, "prop_config",
            ["id", "item1_count", "item1_price", "item2_count", "item2_price"])
        .ToDictionary(row => row[0], row => new Perk(row[0], new(row[1], row[2]), new(row[3], row[4]))));
    private readonly Lazy<Dictionary<int, int>> _skins = new(() => Read(folder, "skin_config", ["skin_id", "card_id"])
        .ToDictionary(row => row[0], row => row[1]));

    /// What a character's skill needs of energy; and whether it can be taken into a battle.
    public sealed record Card(int Id, int Price, short Charge, bool IsPlayable);

    public sealed record Pack(int Count, int Price);

    public sealed record Perk(int Id, Pack Small, Pack Large)
    {
        public bool IsFree => Small.Price == 0;
    }

    public IReadOnlyDictionary<int, Card> Cards => _cards.Value;
    public IReadOnlyDictionary<int, Perk> Perks => _perks.Value;

    /// The character of each skin.
    public IReadOnlyDictionary<int, int> Skins => _skins.Value;

    /// Runs the table's script, which can reach nothing outside, and takes the columns as whole numbers.
    private static List<int[]> Read(string folder, string table, string[] columns)
    {
        const string reader = """
            io, os, debug, package, dofile, loadfile = nil
            local loaded = {}
            function require(module)
                loaded[module] = loaded[module] or assert(load(sources[module], module, "t"))()
                return loaded[module]
            end
            local rows, lines = require("Game/Config/" .. name), {}
            for i, row in ipairs(rows) do
                local cells = {}
                for column in columns:gmatch("[^,]+") do
                    cells[#cells + 1] = math.floor(row[column] or rows.defaults and rows.defaults[column] or 0)
                end
                lines[i] = table.concat(cells, ",")
            end
            return table.concat(lines, "\n")
            """;
        using var lua = new Lua();
        lua.NewTable();
        foreach (var (module, source) in Scripts(folder))
        {
            lua.PushBuffer(source);
            lua.SetField(-2, module);
        }
        lua.SetGlobal("sources");
        lua.PushString(table);
        lua.SetGlobal("name");
        lua.PushString(string.Join(',', columns));
        lua.SetGlobal("columns");
        if (lua.DoString(reader))
            throw new FormatException($"The table {table} does not read: {lua.ToString(-1)}");
        return [.. lua.ToString(-1).Split('\n').Select(line => Array.ConvertAll(line.Split(','), int.Parse))];
    }

    /// The modules below "Game/Config", out of the bundles.
    private static IEnumerable<(string Module, byte[] Source)> Scripts(string folder)
    {
        const string tables = "Game/Config/", extension = ".bytes";
        using var catalog = JsonDocument.Parse(File.ReadAllBytes(Path.Combine(folder, "catalog.json")));
        var bundles = catalog.RootElement.GetProperty("Bundles");
        foreach (var asset in catalog.RootElement.GetProperty("Assets").EnumerateArray())
        {
            var address = asset.GetProperty("Address").GetString()!;
            if (!address.StartsWith(tables) || !address.EndsWith(extension))
                continue;
            using var bundle = File.OpenHandle(Path.Combine(folder, bundles[asset.GetProperty("Bundle").GetInt32()].GetProperty("File").GetString()!));
            var source = new byte[asset.GetProperty("Size").GetInt32()];
            RandomAccess.Read(bundle, source, asset.GetProperty("At").GetInt64());
            yield return (address[..^extension.Length], source);
        }
    }
}
