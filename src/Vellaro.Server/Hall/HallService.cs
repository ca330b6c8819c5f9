using System.Text;
using System.Text.Json;

namespace Vellaro.Server.Hall;

/// Handles the hall's requests: identifies the player, looks for an earlier answer, and wraps the result. A request
/// repeated with the same token and number gets the first answer again, and changes nothing.
internal sealed class HallService(World world)
{
    private readonly SharedAnswers _shared = new(world);

    /// Requests for shared answers queue here, so that a crowd of them doesn't hold up everybody else.
    private readonly SemaphoreSlim _crowd = new(1);

    public void Map(WebApplication app)
    {
        app.MapPost("/hall/{service}/{method}", (string service, string method, HttpContext context) => Answer($"{service}/{method}", context));
        app.MapPost("/store/{method}", (string method, HttpContext context) => Answer($"store/{method}", context));
    }

    private async Task Answer(string name, HttpContext context)
    {
        var reply = await Ask(name, context);
        context.Response.ContentType = "application/json";
        await context.Response.Body.WriteAsync(reply, context.RequestAborted);
    }

    /// The player whose token came with a request; null if the token is no longer valid.
    public static long? WhoAsks(World world, HttpRequest request) => world.Database.Change(() => world.Database.PlayerOf(TokenOf(request)));

    private static string TokenOf(HttpRequest request) =>
        request.Headers.Authorization.ToString() is var header && header.StartsWith("Bearer ") ? header["Bearer ".Length..] : "";

    private async Task<byte[]> Ask(string name, HttpContext context)
    {
        try
        {
            if (!HallEndpoints.All.TryGetValue(name, out var endpoint) || endpoint.IsForDevelopers && !world.IsForDevelopers)
                throw new Refusal(Refusal.Unknown, $"There is no {name} here");
            using var body = await JsonDocument.ParseAsync(context.Request.Body, cancellationToken: context.RequestAborted);
            if (endpoint.SharedBy == null)
                return world.Database.Change(() => endpoint.IsOpen ? Encoding.UTF8.GetBytes(Ask(endpoint, null, body)) : AskOnce(endpoint, context.Request, body));
            await _crowd.WaitAsync(context.RequestAborted);
            try
            {
                return world.Database.Change(() => AskOnce(endpoint, context.Request, body));
            }
            finally
            {
                _crowd.Release();
            }
        }
        catch (JsonException)
        {
            return Refused(Refusal.BadRequest, "The request does not read");
        }
        catch (BadHttpRequestException e)
        {
            context.Response.StatusCode = e.StatusCode;
            return Refused(e.StatusCode, "The request is too large");
        }
        catch (Refusal refusal)
        {
            return Refused(refusal.Code, refusal.Message);
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            world.Log.LogError(e, "{Name} failed", name);
            return Refused(500, "The server failed");
        }
    }

    private byte[] AskOnce(Endpoint endpoint, HttpRequest request, JsonDocument body)
    {
        var token = TokenOf(request);
        if (world.Database.PlayerOf(token) is not { } player)
            throw new Refusal(Refusal.LogInAgain, "Log in again");
        if (endpoint.SharedBy?.Invoke(new Call(world, null, body.RootElement)) is { } name)
            return _shared.Find(name) ?? _shared.Keep(name, Encoding.UTF8.GetBytes(Ask(endpoint, world.Database.FindPlayer(player), body)));
        if (!long.TryParse(request.Headers["x-request-seq"], out var seq))
            throw new Refusal(Refusal.BadRequest, "The request has no number");
        if (world.Database.FindReply(token, seq) is { } known)
            return Encoding.UTF8.GetBytes(known);
        var before = world.Database.Changes;
        var reply = Ask(endpoint, world.Database.FindPlayer(player), body);
        if (endpoint.IsKept || world.Database.Changes != before)
            world.Database.KeepReply(token, seq, reply);
        return Encoding.UTF8.GetBytes(reply);
    }

    private string Ask(Endpoint endpoint, Players.Player? player, JsonDocument body)
    {
        var call = new Call(world, player, body.RootElement);
        try
        {
            // Written before saving, as some of it is only looked up now.
            var reply = Write(200, endpoint.Answer(call), "");
            call.Save();
            return reply;
        }
        catch (Refusal refusal) when (refusal.IsCounted)
        {
            call.Save();
            return Write(refusal.Code, null, refusal.Message);
        }
    }

    private static byte[] Refused(int code, string message) => Encoding.UTF8.GetBytes(Write(code, null, message));

    private static string Write(int code, object? data, string message) => Json.Write(new { code, data, error_msg = message });
}
