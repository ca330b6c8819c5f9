using Vellaro.Server.Content;

namespace Vellaro.Bench;

/// <summary>`rows [TABLES]`: uses every row of the tables in `Game/Config` once, the way the game does: in the hall, in the lobby and in
/// battles, and checks that players get what they read about it: see `Deeds` in HallRows.Deeds.cs and PowerDeeds.cs. Tables are
/// named without `_config` and separated by commas. A new table needs a line in one of the three.</summary>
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
        if (args is [Part, var part, var wanted, .. var share])
            return RunPart(tables, part, wanted.Split(','), share.Length > 0 ? int.Parse(share[0]) : 0);
        var names = args.Length > 0 ? args[0].Split(',').Select(name => name + Suffix).ToArray() : [.. NamesOfTables()];
        var rows = names.SelectMany(name => Enumerable.Range(0, tables.Rows(name).Count).Select(row => (Table: name, Row: row))).ToArray();
        var (used, failed) = (new HashSet<(string, int)>(), new HashSet<(string, int)>());
        object[][] parts = [[Hall], [Lobby], .. Enumerable.Range(0, BattleParts).Select(i => new object[] { Battle, i })];
        Parallel.ForEach(parts, new ParallelOptions { MaxDegreeOfParallelism = MostAtOnce }, words =>
        {
            using var process = OwnProcess.Start(["rows", Part, words[0], string.Join(',', names), .. words[1..]]);
            while (process.StandardOutput.ReadLine() is { } line)
                if (line.Split(' ', 4) is [Used or Failed, var table, var row, var what] word)
                    lock (rows)
                    {
                        used.Add((table, int.Parse(row)));
                        if (word[0] == Failed && failed.Add((table, int.Parse(row))))
                            Console.Error.WriteLine($"{table}, row {what}");
                    }
            process.WaitForExit();
            if (process.ExitCode == 0)
                return;
            Console.Error.WriteLine($"the part '{string.Join(' ', words)}' ended with {process.ExitCode}");
            lock (rows)
                failed.Add((string.Join(' ', words), 0));
        });
        foreach (var (table, row) in rows.Except(used))
            Console.Error.WriteLine($"{table}, row {KeyOf(tables, table, row)}: not used");
        Console.WriteLine($"rows: {rows.Length}");
        Console.WriteLine($"rows-used: {rows.Intersect(used).Count()}");
        Console.WriteLine($"rows-failed: {failed.Count}");
        return rows.Except(used).Any() || failed.Count > 0 ? 1 : 0;
    }

    private static IEnumerable<string> NamesOfTables() => Assets.Catalog.Assets.Select(asset => asset.Address)
        .Where(address => address.StartsWith(Folder, StringComparison.Ordinal) && address.EndsWith(Extension, StringComparison.Ordinal))
        .Select(address => address[Folder.Length..^Extension.Length]).Distinct().Order(StringComparer.Ordinal);

    private static string KeyOf(GameTables tables, string table, int row) => tables.Rows(table)[row].Text(tables.Rows(table).Key);

    private static int RunPart(GameTables tables, string part, string[] wanted, int share)
    {
        IRowUser user = part switch { Hall => HallRows.Open(tables).Result, Lobby => LobbyRows.Open(tables).Result, _ => new BattleRows() };
        foreach (var table in user.Tables.Intersect(wanted))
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

/// <summary>One of the places where rows are used. Returns or throws what went wrong.</summary>
internal interface IRowUser
{
    IEnumerable<string> Tables { get; }
    string Use(string table, Row row);
}
