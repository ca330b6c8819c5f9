using System.Collections.Concurrent;
using System.Text;
using System.Text.Json;
using Microsoft.Data.Sqlite;

namespace Vellaro.Server.Hall;

/// <summary>Handles the hall's requests: identifies the player, looks for an earlier answer, and wraps the result. A request
/// repeated with the same token and number gets the first answer again, and changes nothing.</summary>
internal sealed class HallService(World world)
{
    private readonly SharedAnswers _shared = new(world);

    private readonly SemaphoreSlim _crowd = new(1);

    /// <summary>Each player has one request at a time that takes long, and the next one isn't even read.</summary>
    private readonly ConcurrentDictionary<long, SemaphoreSlim> _turns = [];

    public void Map(WebApplication app)
    {
        app.MapPost("/hall/{service}/{method}", (string service, string method, HttpContext context) => Answer($"{service}/{method}", context));
        app.MapPost("/store/{method}", (string method, HttpContext context) => Answer($"store/{method}", context));
    }

    private async Task Answer(string name, HttpContext context)
    {
        try
        {
            var reply = await Ask(name, context);
            context.Response.ContentType = "application/json";
            await context.Response.Body.WriteAsync(reply, context.RequestAborted);
        }
        catch (OperationCanceledException)
        {
            // The client has gone, or the server is closing, and the next one will be asked again.
            context.Abort();
        }
    }

    /// <summary>The player whose token came with a request; null if the token is no longer valid.</summary>
    public static long? WhoAsks(World world, HttpRequest request) => world.Database.Change(() => world.Database.PlayerOf(TokenOf(request)));

    private static string TokenOf(HttpRequest request) =>
        request.Headers.Authorization.ToString() is var header && header.StartsWith("Bearer ") ? header["Bearer ".Length..] : "";

    private async Task<byte[]> Ask(string name, HttpContext context)
    {
        try
        {
            if (!HallEndpoints.All.TryGetValue(name, out var endpoint) || endpoint.IsForDevelopers && !(world.IsForDevelopers && context.IsFromHere()))
                throw new Refusal(Refusal.Unknown, $"There is no {name} here");
            using var body = endpoint.Before is { } prepare ? JsonDocument.Parse(await Prepare(prepare, context))
                : await JsonDocument.ParseAsync(context.Request.Body, cancellationToken: context.RequestAborted);
            return endpoint.SharedBy is { } nameOf ? await Share(endpoint, nameOf, context, body)
                : Encode(world.Database.Change(() => endpoint.IsOpen ? Make(endpoint, null, context.Request, body) : MakeOnce(endpoint, context.Request, body)));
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
        catch (SqliteException e) when (e.SqliteErrorCode == SQLitePCL.raw.SQLITE_FULL)
        {
            // In one line, as the log may be on the same disk.
            world.Log.LogError("{Name} failed: the disk is full", name);
            return Refused(Refusal.DiskFull, "The disk is full");
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            world.Log.LogError(e, "{Name} failed", name);
            return Refused(500, "The server failed");
        }
    }

    /// <summary>Returns the request.</summary>
    private async Task<byte[]> Prepare(Func<World, long, byte[], Task> prepare, HttpContext context)
    {
        var player = world.Database.Change(() => Identify(context.Request));
        var turn = _turns.GetOrAdd(player, _ => new(1));
        await turn.WaitAsync(context.RequestAborted);
        try
        {
            using var request = new MemoryStream();
            await context.Request.Body.CopyToAsync(request, context.RequestAborted);
            var body = request.ToArray();
            await prepare(world, player, body);
            return body;
        }
        finally
        {
            turn.Release();
        }
    }

    /// <summary>Requests for shared answers queue here, so that a crowd of them doesn't hold up everybody else.</summary>
    private async Task<byte[]> Share(Endpoint endpoint, Func<Call, string> nameOf, HttpContext context, JsonDocument body)
    {
        await _crowd.WaitAsync(context.RequestAborted);
        try
        {
            return world.Database.Change(() =>
            {
                var (player, name) = (Identify(context.Request), $"{context.Request.Host} {nameOf(new Call(world, null, body.RootElement))}");
                return _shared.Find(name) ?? _shared.Keep(name, Encode(Make(endpoint, player, context.Request, body)));
            });
        }
        finally
        {
            _crowd.Release();
        }
    }

    private string MakeOnce(Endpoint endpoint, HttpRequest request, JsonDocument body)
    {
        var (token, player) = (TokenOf(request), Identify(request));
        if (!long.TryParse(request.Headers["x-request-seq"], out var seq))
            throw new Refusal(Refusal.BadRequest, "The request has no number");
        if (world.Database.FindReply(token, seq) is { } known)
            return known;
        var before = world.Database.Changes;
        var reply = Make(endpoint, player, request, body);
        if (endpoint.IsKept || world.Database.Changes != before)
            world.Database.KeepReply(token, seq, reply);
        return reply;
    }

    private long Identify(HttpRequest request) => world.Database.PlayerOf(TokenOf(request)) ?? throw new Refusal(Refusal.LogInAgain, "Log in again");

    private string Make(Endpoint endpoint, long? player, HttpRequest request, JsonDocument body)
    {
        var call = new Call(world, player is { } id ? world.Database.FindPlayer(id) : null, body.RootElement) { Here = request.ServerAddress() };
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

    private static byte[] Refused(int code, string message) => Encode(Write(code, null, message));
    private static byte[] Encode(string reply) => Encoding.UTF8.GetBytes(reply);

    private static string Write(int code, object? data, string message) => Json.Write(new { code, data, error_msg = message });
}
