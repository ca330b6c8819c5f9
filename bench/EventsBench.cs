using System.Globalization;
using System.Text.Json.Nodes;

namespace Vellaro.Bench;

/// <summary>`events [FOLDER]`: sums up the event logs below a folder, by default those of all players on this machine.</summary>
internal static class EventsBench
{
    public static int Run(string[] args)
    {
        var root = args.Length > 0 ? args[0] : Folders.Shared;
        var logs = Directory.Exists(root) ? Directory.GetFiles(root, "*.jsonl", SearchOption.AllDirectories) : [];
        var events = logs.SelectMany(File.ReadLines).Select(Read).OfType<JsonNode>().ToList();
        var battles = Named("battle_end");
        Console.WriteLine($"days: {logs.Select(Path.GetFileName).Distinct().Count()}");
        Console.WriteLine($"devices: {events.Select(e => e["always"]?["device"]?.ToString()).OfType<string>().Distinct().Count()}");
        Console.WriteLine($"battles: {battles.Count}");
        if (battles.Count > 0)
            Console.WriteLine($"won: {100.0 * battles.Count(e => $"{e["with"]?["win"]}" == "true") / battles.Count:0} %");
        foreach (var sales in Named("purchase_success").GroupBy(e => $"{e["with"]?["currency"]}"))
            Console.WriteLine($"paid: {sales.Sum(e => double.Parse($"{e["with"]?["money"]}", CultureInfo.InvariantCulture)):0.00} {sales.Key}");
        foreach (var kind in events.GroupBy(e => $"{e["to"]}.{e["event"]}").OrderBy(kind => kind.Key, StringComparer.Ordinal))
            Console.WriteLine($"{kind.Key}: {kind.Count()}");
        return 0;

        List<JsonNode> Named(string name) => [.. events.Where(e => $"{e["to"]} {e["event"]}" == "analytics " + name)];
    }

    /// <summary>Lines left half written by a dying program are ignored.</summary>
    private static JsonNode? Read(string line)
    {
        try
        {
            return JsonNode.Parse(line);
        }
        catch (System.Text.Json.JsonException)
        {
            return null;
        }
    }
}
