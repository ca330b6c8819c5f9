using Microsoft.Data.Sqlite;

namespace Vellaro.Server.Players;

// A daily copy, and the rescue of a damaged file: one bad page must not cost everybody everything.
internal sealed partial class Database
{
    private const string CopyEnd = ".copy", State = "state";

    /// <summary>What is worth saving, in the order of the file. Answers to old requests are not.</summary>
    private static readonly (string Table, string Columns, string[] Keys)[] Worthy =
    [
        ("players", "id, device, cups, state", ["id"]), ("sessions", "token, player", ["rowid"]), ("teams", "id, name, state", ["id"]),
        ("messages", "id, team, text", ["id"]), ("scores", "board, player, points", ["board", "player"]), ("orders", "id, player, state", ["id"]),
        ("purchases", "id, player, state", ["id"]), ("battles", "room, state", ["room"]),
    ];

    private int _copied = -1;

    /// <summary>Does nothing if the last copy is less than a day old, if nothing has changed since this server's last one, or if there is
    /// nobody to copy.</summary>
    public void MakeCopy(DateTimeOffset now)
    {
        if (File.Exists(_path + CopyEnd) && (now - File.GetLastWriteTimeUtc(_path + CopyEnd)).Duration() < TimeSpan.FromDays(1))
            return;
        var copy = $"{_path}{CopyEnd}.new";
        try
        {
            lock (Turn)
            {
                if (Changes == _copied || PlayerCount == 0)
                    return;
                File.Delete(copy);
                Run("VACUUM INTO $1", copy);
                _copied = Changes;
            }
            File.SetLastWriteTimeUtc(copy, now.UtcDateTime);
            File.Move(copy, _path + CopyEnd, true);
        }
        catch (Exception e) when (e is SqliteException or IOException or InvalidOperationException)
        {
            // The disk is full, or the server is closing. The players can go on playing.
            _log.LogWarning("The players were not copied: {Reason}", e.Message);
        }
    }

    /// <summary>Takes over everything that can be read, if there was a file at all. The last copy fills the gaps.</summary>
    private void Rescue(string? damaged)
    {
        using var old = OpenForReading(damaged ?? "");
        using var copy = OpenForReading(_path + CopyEnd);
        Change(() =>
        {
            foreach (var (table, columns, keys) in Worthy)
                if (!TakeOver(old, table, columns, string.Join(", ", keys)))
                {
                    // There is more behind the damage, so read backwards too.
                    TakeOver(old, table, columns, string.Join(" DESC, ", keys) + " DESC");
                    if (table == "players")
                        foreach (var id in Rows("SELECT (SELECT min(id) FROM players), (SELECT max(id) FROM players)") is [[long first, long last]]
                            ? Enumerable.Range((int)first, (int)(last - first)) : [])
                            TakeOver(old, table, columns, "id", $"WHERE id = {id}");
                    TakeOver(copy, table, columns, string.Join(", ", keys));
                }
        });
    }

    /// <summary>False if not everything could be read.</summary>
    private bool TakeOver(SqliteConnection from, string table, string columns, string order, string which = "")
    {
        try
        {
            using var command = from.CreateCommand();
            command.CommandText = $"SELECT {columns} FROM {table} {which} ORDER BY {order}";
            using var reader = command.ExecuteReader();
            var (row, isWhole) = (new object[reader.FieldCount], true);
            while (reader.Read())
            {
                reader.GetValues(row);
                if (columns.EndsWith(State, StringComparison.Ordinal) && !IsReadable(row[^1]))
                {
                    isWhole = false;
                    continue;
                }
                Run($"INSERT OR IGNORE INTO {table} ({columns}) VALUES ({string.Join(", ", row.Select((_, i) => $"${i + 1}"))})", row);
            }
            return isWhole;
        }
        catch (SqliteException)
        {
            return false;
        }
    }

    private bool IsReadable(object state) => (long)Ask("SELECT json_valid($1)", state)! == 1;

    /// <summary>SQLite checks its pages, but not what is written on them. One unreadable player would keep the server from
    /// starting.</summary>
    private static bool HasUnreadableRows(SqliteConnection connection)
    {
        using var command = connection.CreateCommand();
        command.CommandText = "SELECT name FROM sqlite_master WHERE type = 'table'";
        var known = new List<string>();
        using (var reader = command.ExecuteReader())
            while (reader.Read())
                known.Add(reader.GetString(0));
        return Worthy.Any(kind =>
        {
            command.CommandText = $"SELECT EXISTS (SELECT 1 FROM {kind.Table} WHERE NOT json_valid({State}))";
            return kind.Columns.EndsWith(State, StringComparison.Ordinal) && known.Contains(kind.Table) && (long)command.ExecuteScalar()! == 1;
        });
    }

    /// <summary>If the file is missing or not a database, only reading from it fails.</summary>
    private static SqliteConnection OpenForReading(string path)
    {
        var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = File.Exists(path) ? path : ":memory:", Pooling = false }.ToString());
        connection.Open();
        return connection;
    }
}
