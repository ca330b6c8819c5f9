/*
 * Simulates one player against a real server and keeps its own account of what should have
 * happened. Two loops run side by side: `Act` makes random requests and sends chat messages, while
 * `Listen` holds the socket, reconnects and checks what arrives. They share the unconfirmed
 * messages and the wishes, which are locked, and the open invitation. Lost replies, doubled
 * requests and broken connections are provoked on purpose. At the end, `Compare` sets the player's
 * account against the server's, which shows anything lost or done twice.
 */
using System.Collections.Concurrent;
using System.Net.WebSockets;
using System.Text;
using System.Text.Json;

namespace Vellaro.Bench;

/// <summary>A player that behaves like the game's scripts: resends unconfirmed messages, repeats requests with the same number, and
/// waits for each answer. `stays`: never leaves the first team.</summary>
internal sealed class TeamMember(TestServer server, TestPlayer player, List<TeamMember> all, List<long> teams, int seed, bool stays)
{
    private const int Message = 2, Wish = 3, TooFast = 4, Invitation = 61, Answer = 62;
    private const int Price = 200, CoinsForHelp = 10, NoRight = 4132;
    private const string Stranger = "from a stranger";

    private readonly Random _random = new(seed);
    /// <summary>
    /// Own messages that haven't come back yet, by mark, with the exact text to send again.
    /// </summary>
    private readonly Dictionary<string, string> _unheard = [];
    private readonly HashSet<string> _wishes = [];
    /// <summary>
    /// Texts heard so far. Each contains its sender and a running number, so the same text twice
    /// means a message delivered twice.
    /// </summary>
    private readonly HashSet<string> _texts = [];
    private readonly HashSet<string> _answers = [];
    /// <summary>
    /// Players whom this one has invited. Concurrent, because their own listeners remove entries.
    /// </summary>
    private readonly ConcurrentDictionary<string, bool> _invited = [];
    private readonly SemaphoreSlim _sending = new(1);
    private ClientWebSocket? _line;
    private int _seq, _number, _twice;
    /// <summary>
    /// `_coins` is what the player should own according to the replies. `_time` is the send time of
    /// the last message.
    /// </summary>
    private long _coins = 1000, _time;
    /// <summary>
    /// The one invitation that is still open, or null. Its `Time` is a running number and not a
    /// clock time.
    /// </summary>
    private (string Uid, string Time)? _asked;

    public bool Stays => stays;
    public long Team { get; private set; }
    public HashSet<string> Heard { get; } = [];
    public int Said { get; private set; }
    public int Helps { get; private set; }
    public int Moves { get; private set; }
    public int Challenges { get; private set; }
    public int Breaks { get; private set; }
    public int Attempts { get; private set; }
    public int WrongRights { get; private set; }
    public bool IsAsking => _asked != null;
    public bool Waits => IsAsking || _unheard.Count > 0;

    /// <summary>
    /// The price is subtracted once, however often the request arrives, so a team paid for twice
    /// shows up in `Compare`.
    /// </summary>
    public async Task<long> Found(string name)
    {
        Team = (await Ask("creatTeamV2", new { name, check = 0 })).GetProperty("data").GetProperty("data").GetProperty("tid").GetInt64();
        _coins -= Price;
        return Team;
    }

    /// <summary>
    /// The team changes only when the server confirms it; after a refusal the player stays where it
    /// was.
    /// </summary>
    public async Task Join(long team)
    {
        if (Code(await Ask("joinTeamV2", new { tid = team })) == 200)
            Team = team;
    }

    public Task Change(int open, int check) => Ask("updateTeamV2", new { open, check });

    /// <summary>
    /// Of 20 draws, 7 are messages, 2 wishes, 4 helps, 2 moves, 2 challenges, 2 forbidden requests
    /// and 1 a broken connection. Each action finishes before the next begins, and the end is
    /// checked only between them.
    /// </summary>
    public async Task Act(CancellationToken end)
    {
        while (!end.IsCancellationRequested)
        {
            await Task.Delay(_random.Next(200, 1800));
            await (_random.Next(20) switch
            {
                < 7 => Say(),
                < 9 => WishForCard(),
                < 13 => Help(),
                < 15 => Move(),
                < 17 => Challenge(),
                < 19 => TryForbidden(),
                _ => Break(),
            });
        }
    }

    /// <summary>Compares what the server holds with the replies that this player received.</summary>
    public (int Lost, int Doubled) Compare()
    {
        var (lost, doubled) = (_unheard.Count, _twice);
        server.Change(player, kept =>
        {
            // Fewer on the server than counted here means something was lost, more means it was
            // done twice: 4 helps there and 3 here add one to `doubled`. The size of the
            // difference doesn't matter.
            foreach (var (known, counted) in new[] { (kept.Ever.GetValueOrDefault("helps"), Helps), ((int)kept.Coins, (int)_coins) })
                if (known < counted)
                    lost++;
                else if (known > counted)
                    doubled++;
            lost += kept.Team == Team ? 0 : 1;
        });
        return (lost, doubled);
    }

    /// <summary>Listens until everybody is done, reconnecting as often as needed.</summary>
    public async Task Listen(CancellationToken stop)
    {
        // The parts of a message are gathered one behind the other, so a whole message must fit.
        var buffer = new byte[65536];
        while (!stop.IsCancellationRequested)
            try
            {
                using var line = new ClientWebSocket();
                line.Options.SetRequestHeader("Authorization", "Bearer " + player.Token);
                await line.ConnectAsync(new Uri(server.Address.Replace("http", "ws") + "/chat"), stop);
                // Published after connecting, so `Send` doesn't meet a socket that is still being
                // opened.
                _line = line;
                await Send("1001:0:0:15{}");
                // The invitation may have been lost with the old connection. It keeps its number
                // when repeated.
                if (_asked != null)
                    await SendInvitation();
                while (true)
                {
                    var length = 0;
                    WebSocketReceiveResult part;
                    do
                    {
                        part = await line.ReceiveAsync(new ArraySegment<byte>(buffer, length, buffer.Length - length), stop);
                        length += part.Count;
                    }
                    while (!part.EndOfMessage);
                    // Leaves the inner loop only; the outer one connects again without a pause.
                    if (part.MessageType == WebSocketMessageType.Close)
                        break;
                    await Hear(JsonDocument.Parse(Encoding.UTF8.GetString(buffer, 0, length)).RootElement);
                }
            }
            catch (Exception e) when (e is WebSocketException or OperationCanceledException or ObjectDisposedException)
            {
                // Waits without the stop token, because a cancelled delay would throw from within
                // this handler and end the method with an exception.
                if (!stop.IsCancellationRequested)
                    await Task.Delay(_random.Next(50, 800), CancellationToken.None);
            }
    }

    private async Task Hear(JsonElement said)
    {
        switch (said.GetProperty("type").GetInt32())
        {
            case 1 when said.TryGetProperty("cache", out var cache):
                // A new set for each cache: after reconnecting it may well repeat messages that
                // were heard before, which is no fault. Only a text that occurs twice in the same
                // cache counts as doubled.
                var texts = new HashSet<string>();
                foreach (var text in cache.EnumerateArray())
                {
                    var line = JsonDocument.Parse(text.GetString()!).RootElement;
                    if (line.GetProperty("type").GetInt32() == Wish)
                        HearWish(line);
                    else
                    {
                        _twice += texts.Add(TextOf(line, "msg")) ? 0 : 1;
                        HearMessage(line);
                    }
                }
                // From now on, a live message that was already in the cache counts as doubled.
                _texts.UnionWith(texts);
                // Copied under the lock, since a lock can't be held across an await and `Say` may
                // add messages meanwhile.
                string[] again;
                lock (_unheard)
                    again = [.. _unheard.Values];
                foreach (var text in again)
                    await Send(text);
                break;
            case Message:
                _twice += _texts.Add(TextOf(said, "msg")) ? 0 : 1;
                HearMessage(said);
                break;
            // The message was turned away, so it is dropped here and not sent again after the next
            // connection.
            case TooFast:
                lock (_unheard)
                    _unheard.Remove(TextOf(said, "mark"));
                break;
            case Wish:
                HearWish(said);
                break;
            case Invitation:
                // Invitations to strangers carry this text, so receiving one means that it got
                // through to another team. Of the draws 0 to 2 below, 0 stays silent, and 1 and 2
                // answer with 0 and 1.
                WrongRights += TextOf(said, "msg") == Stranger ? 1 : 0;
                // A third do not answer.
                if (_random.Next(3) is > 0 and var value)
                    await Send($$"""1003:0:0:15{"type":{{Answer}},"destuid":"{{TextOf(said, "uid")}}","value":{{value - 1}}}""");
                break;
            // The other player no longer waits: this one was silent, or the invitation or the reply was lost.
            case Answer when _asked?.Uid != TextOf(said, "uid") && all.Find(other => other.Uid == TextOf(said, "uid"))!._invited.TryRemove(Uid, out _):
                break;
            // A repeated answer has the same sender and time, fails this test and is ignored. A
            // new one that arrives when nothing is open counts as doubled. The case above must
            // come first, as it takes out the answers that are expected without an open
            // invitation.
            case Answer when _answers.Add(TextOf(said, "uid") + TextOf(said, "time")):
                _twice += _asked == null ? 1 : 0;
                _asked = null;
                break;
        }
    }

    /// <summary>
    /// The text holds what was true when it was sent, as in `Say`: uid, team, number. Players who
    /// move don't check the team, since theirs may have changed in the meantime. Hearing the own
    /// mark again is the confirmation that ends the resending.
    /// </summary>
    private void HearMessage(JsonElement said)
    {
        var (uid, words, mark) = (TextOf(said, "uid"), TextOf(said, "msg").Split(' '), TextOf(said, "mark"));
        // Messages name their real sender and team.
        WrongRights += words[0] == uid && (!stays || words[1] == $"{Team}") ? 0 : 1;
        Heard.Add(mark);
        lock (_unheard)
            _unheard.Remove(mark);
    }

    private void HearWish(JsonElement wish)
    {
        lock (_wishes)
            _wishes.Add(TextOf(wish, "uid"));
    }

    private async Task Say()
    {
        if (Team == 0)
            return;
        // Rises by at least 1, even if the clock stands still or goes back: after 5000, a clock at
        // 5000 gives 5001. Marks contain this time and must differ.
        _time = Math.Max(_time + 1, TimeProvider.System.GetUtcNow().ToUnixTimeMilliseconds());
        // Claims another sender and another team, which the server must not believe.
        var other = all[_random.Next(all.Count)];
        var text = $$"""1002:{{other.Team}}:{{other.Uid}}:15{"uid":"{{other.Uid}}","msg":"{{Uid}} {{Team}} {{++_number}}","sendTime":"{{_time}}"}""";
        // Noted before it is sent, so that the confirmation finds it, and so that it is repeated
        // if there is no connection now.
        lock (_unheard)
            _unheard[$"{Uid}:{_time}"] = text;
        Said++;
        await Send(text);
    }

    private string Uid => player.Uid;

    /// <summary>
    /// Wishes for the first card that the server offers; the list must not be empty.
    /// </summary>
    private async Task WishForCard()
    {
        if (Team == 0)
            return;
        var cards = (await Ask("getTeamHelpCard", new { })).GetProperty("data").GetProperty("cardList");
        await Ask("sendHelpV2", new { cardId = cards[0].GetProperty("id").GetInt32() });
    }

    private async Task Help()
    {
        string? uid;
        lock (_wishes)
            uid = _wishes.FirstOrDefault(wish => wish != Uid);
        if (uid == null || Team == 0)
            return;
        // Removed before asking, so a refused wish isn't tried again unless it is heard anew.
        lock (_wishes)
            _wishes.Remove(uid);
        // Counts the help and its coins only after a confirmation. `Compare` relies on both being
        // exact.
        if (Code(await Ask("helpV2", new { toId = uid })) != 200)
            return;
        Helps++;
        _coins += CoinsForHelp;
    }

    private async Task Move()
    {
        if (stays)
            return;
        if (Team != 0 && Code(await Ask("leaveTeamV2", new { })) == 200)
        {
            // Messages to the old team can't be expected back from the new one, and its wishes can
            // no longer be granted.
            Team = 0;
            lock (_unheard)
                _unheard.Clear();
            lock (_wishes)
                _wishes.Clear();
        }
        // Two teams are closed to new members.
        var team = _random.Next(teams.Count);
        var isOpen = team > 1;
        await Join(teams[team]);
        // Trying a closed team counts as a forbidden attempt, and being in a team after it as a
        // wrong right.
        Attempts += isOpen ? 0 : 1;
        WrongRights += Team != 0 && !isOpen ? 1 : 0;
        Moves += Team != 0 ? 1 : 0;
        // The same message that opens a connection, sent again because the team may be another one
        // now.
        await Send("1001:0:0:15{}");
    }

    private async Task Challenge()
    {
        if (_asked != null)
            return;
        // One in three challenges of a staying player goes to a staying player of another team,
        // whom it must not reach. The others go to members of the own team.
        var isStranger = stays && _random.Next(3) == 0;
        var others = all.Where(other => other != this && (isStranger ? other.Stays && other.Team != Team : other.Team == Team)).ToArray();
        if (others.Length == 0)
            return;
        Challenges++;
        // The mark for strangers is part of the number, as in `17from a stranger`, so that
        // `SendInvitation` can recognise it when it repeats the invitation.
        _asked = (others[_random.Next(others.Length)].Uid, $"{++_number}{(isStranger ? Stranger : "")}");
        // Lets that player accept one answer from this one without having asked. Set before
        // sending, because the other listener may look for it right away.
        _invited[_asked.Value.Uid] = true;
        await SendInvitation();
    }

    private async Task SendInvitation()
    {
        if (_asked is { } asked)
            await Send($$"""1003:0:0:15{"type":{{Invitation}},"destuid":"{{asked.Uid}}","value":1,"time":"{{asked.Time}}","msg":"{{(asked.Time.EndsWith(Stranger, StringComparison.Ordinal) ? Stranger : "")}}"}""");
    }

    /// <summary>Tries operations that only others are allowed to use.</summary>
    private async Task TryForbidden()
    {
        // Only staying players know for certain which teams are not theirs. At least two teams
        // need a staying member, or no stranger is found.
        if (!stays)
            return;
        var stranger = all.Find(other => other.Stays && other.Team != Team)!;
        var (service, body) = _random.Next(4) switch
        {
            0 => ("TeamService/joinTeamV2", (object)new { tid = stranger.Team }),
            1 => ("TeamService/helpV2", new { toId = stranger.Uid }),
            2 => ("MatchService/applyMatch", new { cardId = 110, modelType = 3, matchUid = stranger.Uid }),
            _ => ("TeamService/updateTeamV2", new { info = "mine", open = 1 }),
        };
        // The first member of each team leads it, and stays.
        if (service == "TeamService/updateTeamV2" && seed % 10 == 0)
            return;
        Attempts++;
        // Only the code for a missing right is correct here. Success counts as wrong, and so does
        // a refusal for another reason.
        WrongRights += Code(await Ask(service, body)) == NoRight ? 0 : 1;
    }

    /// <summary>
    /// Aborting makes the pending receive in `Listen` fail, which then connects again. Nothing is
    /// awaited; the task only fits the choice in `Act`.
    /// </summary>
    private Task Break()
    {
        Breaks++;
        _line?.Abort();
        return Task.CompletedTask;
    }

    /// <summary>
    /// Both loops send, but a WebSocket allows one send at a time, hence the semaphore. Without an
    /// open connection the text is dropped silently: messages and invitations are repeated by
    /// `Listen`, answers are not.
    /// </summary>
    private async Task Send(string text)
    {
        await _sending.WaitAsync();
        try
        {
            if (_line is { State: WebSocketState.Open } line)
                await line.SendAsync(Encoding.UTF8.GetBytes(text), WebSocketMessageType.Text, true, default);
        }
        catch (Exception e) when (e is WebSocketException or ObjectDisposedException or OperationCanceledException)
        {
            // It is sent again over the next connection.
        }
        finally
        {
            _sending.Release();
        }
    }

    /// <summary>One in five replies is lost, or its request arrives twice.</summary>
    private async Task<JsonElement> Ask(string name, object body)
    {
        // All copies of a request share one number, by which the server can recognise them. In one
        // of five cases, one or two copies go ahead and their replies are ignored, so the request
        // arrives two or three times but the caller sees only the last reply.
        var (seq, service) = (++_seq, name.Contains('/') ? name : "TeamService/" + name);
        if (_random.Next(5) == 0)
            await Task.WhenAll(Enumerable.Range(0, _random.Next(1, 3)).Select(_ => player.Ask(service, body, seq)));
        return await player.Ask(service, body, seq);
    }

    private static int Code(JsonElement reply) => reply.GetProperty("code").GetInt32();

    /// <summary>
    /// Numbers become text and a missing key becomes an empty one, so a uid compares equal whether
    /// it was sent as 5 or as "5".
    /// </summary>
    private static string TextOf(JsonElement said, string key) =>
        said.TryGetProperty(key, out var value) ? value.ValueKind == JsonValueKind.String ? value.GetString()! : value.ToString() : "";
}
