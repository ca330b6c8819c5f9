using Server.Tests;
using Vellaro.Server.Content;

namespace Vellaro.Bench;

/// `rows [TABLES]`: uses every row of the tables in `Game/Config` once, the way the game does: in the hall, in the lobby and in
/// battles. Tables are named without `_config` and separated by commas. A new table needs a line in one of the three.
internal static class RowsBench
{
    private const string Part = "--part", Hall = "hall", Lobby = "lobby", Battle = "battle";
    private const string Folder = "Game/Config/", Extension = ".bytes", Suffix = "_config", Used = "used", Failed = "failed";
    private const int BattleParts = 3, MostAtOnce = 3;

    public static int Run(string[] args)
    {
        Log.ToConsole = false;
        Assets.Open(ContentFolder.Find());
        var tables = new GameTables(ContentFolder.Find());
        var only = args.FirstOrDefault()?.Split(',').Select(name => name + Suffix).ToArray();
        if (args is [Part, var part, var names, ..])
            return RunPart(tables, part, names == "" ? null : names.Split(','), args.Skip(3).Select(int.Parse).FirstOrDefault());
        var rows = NamesOfTables().Where(name => only?.Contains(name) != false).SelectMany(name => Enumerable.Range(0, tables.Rows(name).Count).Select(i => (Table: name, Row: i))).ToArray();
        var (used, failed) = (new HashSet<(string, int)>(), new HashSet<(string, int)>());
        object[][] parts = [[Hall], [Lobby], .. Enumerable.Range(0, BattleParts).Select(i => new object[] { Battle, i })];
        Parallel.ForEach(parts, new ParallelOptions { MaxDegreeOfParallelism = MostAtOnce }, words =>
        {
            using var process = OwnProcess.Start(["rows", Part, words[0], string.Join(',', only ?? []), .. words[1..]]);
            while (process.StandardOutput.ReadLine() is { } line)
                if (line.Split(' ', 4) is [Used or Failed, var table, var row, var what] word)
                    lock (rows)
                    {
                        used.Add((table, int.Parse(row)));
                        if (word[0] == Failed && failed.Add((table, int.Parse(row))))
                            Console.Error.WriteLine($"{table}, row {what}");
                    }
            process.WaitForExit();
            if (process.ExitCode != 0)
                Console.Error.WriteLine($"the part '{string.Join(' ', words)}' ended with {process.ExitCode}");
        });
        foreach (var (table, row) in rows.Where(row => !used.Contains(row)))
            Console.Error.WriteLine($"{table}, row {KeyOf(tables, table, row)}: not used");
        Console.WriteLine($"rows: {rows.Length}");
        Console.WriteLine($"rows-used: {rows.Count(used.Contains)}");
        Console.WriteLine($"rows-failed: {rows.Count(failed.Contains)}");
        return rows.All(used.Contains) && !rows.Any(failed.Contains) ? 0 : 1;
    }

    private static IEnumerable<string> NamesOfTables() => Assets.Catalog.Assets.Select(asset => asset.Address)
        .Where(address => address.StartsWith(Folder, StringComparison.Ordinal) && address.EndsWith(Extension, StringComparison.Ordinal))
        .Select(address => address[Folder.Length..^Extension.Length]).Distinct().Order(StringComparer.Ordinal);

    private static string KeyOf(GameTables tables, string table, int row) => tables.Rows(table)[row].Text(tables.Rows(table).Key);

    private static int RunPart(GameTables tables, string part, string[]? only, int share)
    {
        IRowUser user = part switch { Hall => HallRows.Open(tables).Result, Lobby => LobbyRows.Open(tables).Result, _ => new BattleRows() };
        foreach (var table in user.Tables.Where(table => only?.Contains(table) != false))
            for (var i = 0; i < tables.Rows(table).Count; i++)
            {
                if (part == Battle && i % BattleParts != share)
                    continue;
                var fault = "";
                try
                {
                    fault = user.Use(table, tables.Rows(table)[i]);
                }
                catch (Exception e)
                {
                    fault = (e.GetBaseException() is InvalidOperationException known ? known.Message : $"{e.GetBaseException()}").ReplaceLineEndings(" ");
                }
                Console.WriteLine($"{(fault == "" ? Used : Failed)} {table} {i} {KeyOf(tables, table, i)}: {fault}");
            }
        return 0;
    }
}

/// One of the places where rows are used. Returns or throws what went wrong.
internal interface IRowUser
{
    IEnumerable<string> Tables { get; }
    string Use(string table, Row row);
}
