namespace Vellaro.Server.Content;

/// <summary>Tells a starting client where everything is, and serves the content.</summary>
internal sealed class EntryPoint(ServerOptions options)
{
    private readonly PackedFiles _files = new(options.Content);

    public void Map(WebApplication app)
    {
        // Where an outdated game sends its player if it was built without a page of its own.
        app.MapGet("/", () => "This is a game server of Vellaro. Whoever runs it can tell you where to get the current version of the game.");
        app.MapGet("/entry", (HttpRequest request) => Results.Json(Entry(request.ServerAddress())));
        app.MapGet("/content/{file}", (string file) => Serve(file));
        app.MapGet("/pictures/{file}", (string file) => _files.Find("Pictures/" + file) is { } picture
            ? Results.Bytes(picture, file.EndsWith(".gif") ? "image/gif" : "image/png") : Results.NotFound());
    }

    private object Entry(string here) => new
    {
        announcement = new { announcements = Announcements(), available_time = 0 },
        countryCode = "",
        resource = new { catalog_url = $"{here}/content/catalog.json", version = options.ContentVersion },
        servers = new
        {
            account = here,
            gateway = here,
            hall = $"{here}/hall",
            notice = $"{here}/hall",
            chat = $"{here.Replace("http", "ws")}/chat",
            min_version = options.MinAppVersion,
        },
        fbiap = false,
    };

    private object[] Announcements() =>
        options.NewestAppVersion == "" ? [] : [new { id = "version", title = "", content = options.NewestAppVersion, type = "version" }];

    /// <summary>Also serves parts of a file, so that interrupted downloads can resume.</summary>
    private IResult Serve(string file)
    {
        var path = Path.Combine(Path.GetFullPath(options.Content), Path.GetFileName(file));
        var isContent = Path.GetExtension(file) is ".json" or ".hash" or ".bundle";
        return isContent && File.Exists(path) ? Results.File(path, "application/octet-stream", enableRangeProcessing: true) : Results.NotFound();
    }
}
