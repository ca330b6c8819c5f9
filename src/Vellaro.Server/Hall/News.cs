namespace Vellaro.Server.Hall;

/// <summary>News for players: words, given as text keys, and pictures.</summary>
internal static class News
{
    private const int Picture = 2;

    public static object List(Call call) => new
    {
        before = Array.Empty<object>(),
        after = call.World.Tables.Rows("news_config").Where(row => row.IsOn(call.Time.Now))
            .Select(row => new
            {
                id = row.Number("id"),
                title = row.Text("title"),
                content = row.Number("type") == Picture ? call.Here + row.Text("content") : row.Text("content"),
                type = row.Number("type"),
                version = row.Number("version"),
            }),
    };
}
