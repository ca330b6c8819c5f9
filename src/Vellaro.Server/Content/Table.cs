using System.Collections;
using System.Globalization;
using Vellaro.Server.Hall;
using Vellaro.Server.Players;

namespace Vellaro.Server.Content;

/// <summary>A table's rows, in order and by key.</summary>
internal sealed class Table : IReadOnlyList<Row>
{
    private readonly Row[] _rows;
    private readonly Dictionary<string, Row> _byKey = [];

    public Table(string key, IEnumerable<Row> rows)
    {
        (Key, _rows) = (key, [.. rows]);
        foreach (var row in _rows)
            _byKey.TryAdd(row.Text(key), row);
    }

    /// <summary>The column by which rows are found.</summary>
    public string Key { get; }

    public int Count => _rows.Length;
    public Row this[int index] => _rows[index];

    public Row? Find(string key) => _byKey.GetValueOrDefault(key);
    public Row? Find(long key) => Find(key.ToString());

    /// <summary>For keys sent by a client, which may not exist.</summary>
    public Row Get(string key) => Find(key) ?? throw new Refusal(Refusal.NotOnOffer, $"There is no {key}");
    public Row Get(long key) => Get(key.ToString());

    public IEnumerator<Row> GetEnumerator() => _rows.AsEnumerable().GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

/// <summary>One row of a table, with the table's defaults. A missing column reads as 0 or empty.</summary>
internal sealed class Row
{
    private readonly Dictionary<string, string> _cells = [];

    public Row(IEnumerable<string[]> cells)
    {
        foreach (var cell in cells.Where(cell => cell.Length == 2))
            _cells[cell[0]] = cell[1];
    }

    public string Text(string column) => _cells.GetValueOrDefault(column, "");

    public int Number(string column) => (int)Amount(column);

    public decimal Amount(string column) => decimal.TryParse(Text(column), NumberStyles.Float, CultureInfo.InvariantCulture, out var amount) ? amount : 0;

    public int[] Numbers(string column) => [.. Text(column).Split(',', StringSplitOptions.RemoveEmptyEntries).Select(int.Parse)];

    /// <summary>Between `from` and `until`, in milliseconds; an `until` of 0 means no end.</summary>
    public bool IsOn(long now) => Amount("from") <= now && (Amount("until") == 0 || Amount("until") > now);

    /// <summary>Written as "id,count|id,count".</summary>
    public Good[] Goods(string column) => Good.Read(Text(column));
}
