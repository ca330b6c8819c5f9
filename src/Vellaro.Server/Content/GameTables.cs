using System.Collections.Concurrent;
using System.Globalization;
using System.Text;
using System.Text.Json;
using KeraLua;

namespace Vellaro.Server.Content;

/// <summary>The designers' tables, read from the same content that clients get: what characters need, what things cost.</summary>
internal sealed class GameTables
{
    private const string Scripts = "Game/Config/", ScriptExtension = ".bytes", Chances = "Configs/rate_config.json";

    private readonly ConcurrentDictionary<string, Table> _tables = [];
    private readonly PackedFiles _files;
    private readonly Lazy<Dictionary<int, Card>> _cards;
    private readonly Lazy<Dictionary<int, Perk>> _perks;
    private readonly Lazy<Dictionary<int, (int Id, double Share)[]>> _boxes;

    public GameTables(string folder)
    {
        _files = new PackedFiles(folder);
        _cards = new(() => Rows("card_config").ToDictionary(row => row.Number("id"),
            row => new Card(row.Number("id"), (short)row.Number("charge"), row.Number("release") == 1)));
        _perks = new(() => Rows("prop_config").ToDictionary(row => row.Number("id"), row => new Perk(row.Number("id"), row.Number("price") == 0)));
        _boxes = new(ReadBoxes);
    }

    /// <summary>The energy a character's skill needs, and whether the character can be taken into a battle.</summary>
    public sealed record Card(int Id, short Charge, bool IsPlayable);

    public sealed record Perk(int Id, bool IsFree);

    public IReadOnlyDictionary<int, Card> Cards => _cards.Value;
    public IReadOnlyDictionary<int, Perk> Perks => _perks.Value;

    /// <summary>What each box can contain, and how often: the same lines that players are shown.</summary>
    public IReadOnlyDictionary<int, (int Id, double Share)[]> Boxes => _boxes.Value;

    /// <summary>Single numbers that the game needs too.</summary>
    public Row Constants => Rows("CustomData/constant_config")[0];

    /// <summary>The table of that name, such as "card_config".</summary>
    public Table Rows(string name) => _tables.GetOrAdd(name, Read);

    /// <summary>Runs the table's script, which has no access to anything outside.</summary>
    private Table Read(string name)
    {
        // Cells are separated by characters that no table's text contains. A table without rows is itself a single row.
        const string reader = """
            io, os, debug, package, dofile, loadfile = nil
            local loaded = {}
            function require(module)
                loaded[module] = loaded[module] or assert(load(sources[module], module, "t"))()
                return loaded[module]
            end
            local rows, lines = require("Game/Config/" .. name), {}
            for i, row in ipairs(#rows > 0 and rows or { rows }) do
                local cells = {}
                for _, source in ipairs { rows.defaults or {}, row } do
                    for column, value in pairs(source) do
                        if type(value) ~= "table" then
                            cells[#cells + 1] = column .. "\1" .. tostring(value)
                        end
                    end
                end
                lines[i] = table.concat(cells, "\2")
            end
            return table.concat(lines, "\3"), rows.key or "id"
            """;
        using var lua = new Lua { Encoding = Encoding.UTF8 };
        lua.NewTable();
        foreach (var address in _files.Addresses.Where(address => address.StartsWith(Scripts) && address.EndsWith(ScriptExtension)))
        {
            lua.PushBuffer(_files.Find(address));
            lua.SetField(-2, address[..^ScriptExtension.Length]);
        }
        lua.SetGlobal("sources");
        lua.PushString(name);
        lua.SetGlobal("name");
        if (lua.DoString(reader))
            throw new FormatException($"The table {name} does not read: {lua.ToString(-1)}");
        return new Table(lua.ToString(-1), lua.ToString(-2).Split('\x3').Select(line => new Row(line.Split('\x2').Select(cell => cell.Split('\x1')))));
    }

    private Dictionary<int, (int, double)[]> ReadBoxes()
    {
        using var boxes = JsonDocument.Parse(_files.Find(Chances));
        return boxes.RootElement.EnumerateArray().ToDictionary(box => box.GetProperty("id").GetInt32(), box => box.GetProperty("rate").EnumerateArray()
            .Select(line => (line.GetProperty("cardId").GetInt32(), double.Parse(line.GetProperty("rate").GetString()!.TrimEnd('%'), CultureInfo.InvariantCulture)))
            .ToArray());
    }
}
