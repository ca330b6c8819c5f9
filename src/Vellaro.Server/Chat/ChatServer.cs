using System.Net.WebSockets;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Vellaro.Server.Hall;

namespace Vellaro.Server.Chat;

/// The team's room, and words from friend to friend. A message is "kind:team:user:game{...}"; who speaks is known from the
/// login, whatever the message says.
internal sealed class ChatServer(World world)
{
    private const string EnterRoom = "1001", Speak = "1002", ToFriend = "1003";
    private const int Room = 1, Message = 2;
    private const int LongestMessage = 4096;
    private const int LongestText = 300;
    private const int RememberedMessages = 50;

    private static readonly JsonDocumentOptions Strict = new() { AllowDuplicateProperties = false };

    private readonly List<(long Player, Line Line)> _guests = [];
    private readonly HashSet<Line> _room = [];
    private readonly Queue<string> _said = [];

    public void Map(WebApplication app) => app.MapGet("/chat", Connect);

    private async Task Connect(HttpContext context)
    {
        if (!context.WebSockets.IsWebSocketRequest || HallService.WhoAsks(world, context.Request) is not { } player)
        {
            context.Response.StatusCode = StatusCodes.Status401Unauthorized;
            return;
        }
        using var socket = await context.WebSockets.AcceptWebSocketAsync();
        var line = new Line(socket, LongestMessage);
        lock (world.Turn)
            _guests.Add((player, line));
        try
        {
            await line.Run((bytes, type) =>
            {
                if (bytes is [(byte)'1'])
                    line.Send(bytes, type);
                else if (!Receive(player, line, Encoding.UTF8.GetString(bytes)))
                    line.Close();
            }, context.RequestAborted);
        }
        finally
        {
            lock (world.Turn)
            {
                _guests.Remove((player, line));
                _room.Remove(line);
            }
        }
    }

    /// False for what is no message.
    private bool Receive(long player, Line line, string text)
    {
        var at = text.IndexOf('{');
        if (at < 0 || Read(text[at..]) is not { } body)
            return false;
        lock (world.Turn)
            switch (text.Split(':')[0])
            {
                case EnterRoom:
                    _room.Add(line);
                    Send(line, new JsonObject { ["type"] = Room, ["online"] = _room.Count, ["cache"] = new JsonArray([.. _said.Select(said => (JsonNode)said)]) }.ToJsonString());
                    return true;
                case Speak when _room.Contains(line):
                    var said = Sign(body, player, Message).ToJsonString();
                    _said.Enqueue(said);
                    if (_said.Count > RememberedMessages)
                        _said.Dequeue();
                    foreach (var guest in _room)
                        Send(guest, said);
                    return true;
                case ToFriend when long.TryParse(TextOf(body, "destuid"), out var friend):
                    var word = Sign(body, player, null).ToJsonString();
                    foreach (var guest in _guests.Where(guest => guest.Player == friend))
                        Send(guest.Line, word);
                    return true;
                default:
                    return false;
            }
    }

    private JsonObject Sign(JsonObject body, long player, int? type)
    {
        if (type != null)
            body["type"] = type;
        if (TextOf(body, "msg") is { Length: > LongestText } text)
            body["msg"] = text[..LongestText];
        body["uid"] = player.ToString();
        body["nick"] = world.Database.Change(() => world.Database.FindPlayer(player))?.Name;
        body["sendTime"] = world.Now.ToString();
        body["time"] = world.Now.ToString();
        return body;
    }

    private static void Send(Line line, string text) => line.Send(Encoding.UTF8.GetBytes(text), WebSocketMessageType.Text);

    private static string TextOf(JsonObject body, string key) => body[key] is JsonValue value ? value.ToString() : "";

    private static JsonObject? Read(string text)
    {
        try
        {
            return JsonNode.Parse(text, documentOptions: Strict) as JsonObject;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
