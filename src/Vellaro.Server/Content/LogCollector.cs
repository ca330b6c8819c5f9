using Microsoft.AspNetCore.Http.Features;

namespace Vellaro.Server.Content;

/// <summary>Keeps the newest logs that games have sent, for whoever runs the server.</summary>
internal sealed class LogCollector(string data, TimeProvider clock)
{
    private const int LargestArchive = 16 << 20;
    private const int MostKept = 20;

    private readonly string _folder = Path.Combine(data, "logs");

    public void Map(WebApplication app) => app.MapPost("/game-log/log/upload", (Delegate)Keep);

    private async Task<IResult> Keep(HttpContext context)
    {
        context.Features.Get<IHttpMaxRequestBodySizeFeature>()!.MaxRequestBodySize = LargestArchive;
        var form = await context.Request.ReadFormAsync();
        if (form.Files["file"] is not { Length: > 0 } archive)
            return Results.BadRequest();
        Directory.CreateDirectory(_folder);
        await using (var kept = File.Create(Path.Combine(_folder, $"{clock.GetUtcNow():yyyy-MM-dd_HH-mm-ss}-{Guid.NewGuid():n}.zip")))
            await archive.CopyToAsync(kept);
        foreach (var old in Directory.GetFiles(_folder).Order(StringComparer.Ordinal).SkipLast(MostKept))
            File.Delete(old);
        return Results.Ok();
    }
}
