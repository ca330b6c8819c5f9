using Vellaro.Match3;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Managers;
using Vellaro.Match3.Services;
using Vellaro.Match3.Views;
using Vellaro.Tests.Battle;
using Vellaro.Tests.Data;
using Vellaro.Tools;
using ZEPHEngine.Lua;
using LoginRecord = Vellaro.Match3.LuaDatas.SLoginResult;

namespace Vellaro.Tests.Chat;

/// <summary>The chat as its scripts build it, with a server that returns every message to its sender.</summary>
public sealed class ChatTests : IDisposable
{
    private readonly List<string> _sent = [];
    private readonly SocketServer _server;
    private string _heard = "";

    public ChatTests()
    {
        _server = new(Answer);
        var lua = TestScripts.Start();
        lua.Env!.DoString("user = {uid = 'u1', nickName = 'Ann', icon = '', team = {tid = 7, g_cup = 250}}");
        HttpService.Instance.LoginResult = lua.Env.Global.Get<LoginRecord>("user");
        HttpService.Instance.Uid = "u1";
        Defines.HttpVal.IMUri = _server.Url;
        lua.Require("Game/Network/ChatBehaviour");
    }

    public void Dispose()
    {
        ChatService.Instance.StopChatWS();
        HttpService.Instance.Dispose();
        LuaEnvManager.DestroyInstance();
        SignalBus.OnRequestFriendMatch = SignalBus.OnReplyFriendMatch = SignalBus.OnFriendRematch = null;
        _server.Dispose();
    }

    private string? Answer(string message)
    {
        if (message == "1")
            return message;
        lock (_sent)
            _sent.Add(message);
        return message.StartsWith("1001", StringComparison.Ordinal) ? $$"""{"type":1,"online":3,"cache":[{{_heard}}]}""" : message[message.IndexOf('{')..];
    }

    private static void Break() =>
        BattleScreen.Field<WebSocketClient>(BattleScreen.Field<ChatWebSocket>(ChatService.Instance, "_chatWS"), "_webSocket").Break();

    [Fact]
    public void The_player_enters_the_room_and_challenges_a_friend()
    {
        var (connected, heard) = (0, new List<string>());
        FriendMatchData? invitation = null;
        var manager = ChatSocketManager.Instance;
        manager.OnSocketConnected = () => connected++;
        manager.OnChatProtocol = (type, text) => heard.Add($"{type}");
        SignalBus.OnRequestFriendMatch = data => invitation = data;

        manager.StartSocket();
        SocketServer.Until(() => ChatService.Instance.IsJoinedTeam);
        Assert.Equal((1, 1, "1001:7:u1:15{}"), (connected, _server.Connections, _sent[0]));

        ChatService.Instance.BattleRequestFriendsMatch("u2");
        SocketServer.Until(() => invitation != null);
        Assert.StartsWith("1003:0:u1:15{", _sent[1]);
        Assert.Equal((61, "u1", "u2", 250), (invitation!.type, invitation.uid, invitation.destuid, invitation.value));

        ChatService.Instance.StopChatWS();
        Assert.False(ChatService.Instance.IsConnected);
    }

    /// <summary>A battle ends all tweens, and the chat goes on.</summary>
    [Fact]
    public void A_lost_connection_returns_after_a_battle_too()
    {
        ChatSocketManager.Instance.StartSocket();
        SocketServer.Until(() => ChatService.Instance.IsJoinedTeam);
        Tween.KillAll();
        Break();
        SocketServer.Until(() => !ChatService.Instance.IsConnected);
        SocketServer.Until(() => ChatService.Instance.IsJoinedTeam);
        Assert.Equal(2, _server.Connections);
    }

    /// <summary>A server that is lost can't say that the search is over.</summary>
    [Fact]
    public void A_question_to_join_a_search_closes_with_the_connection()
    {
        TestContent.Open();
        ConfigResourceLoader.Instance.TipPrefab = Assets.Load<SceneObject>("Prefabs/TipView.prefab");
        ChatSocketManager.Instance.StartSocket();
        SocketServer.Until(() => ChatService.Instance.IsJoinedTeam);
        LuaEnvManager.GetInstance()!.Env!.DoString(
            "require('Game/Lobby/Invitation').Ask({uid = 'u2'}, 'Bo', {'friend.seeks', 'friend.no', 'friend.yes'}, function() end)");
        Assert.NotNull(Scenes.FindObject<UICommonTipView>());
        Break();
        SocketServer.Until(() => Scenes.FindObject<UICommonTipView>() == null);
    }

    /// <summary>Otherwise a friend's late yes would interrupt whatever the player is doing by then.</summary>
    [Theory]
    [InlineData("u1", 1)]
    [InlineData("u3", 0)]
    public void Answers_to_a_challenge_count_only_while_the_player_waits(string asked, int expected)
    {
        var (answers, isHeard) = (0, false);
        SignalBus.OnReplyFriendMatch = _ => answers++;
        SignalBus.OnFriendRematch = _ => isHeard = true;
        ChatSocketManager.Instance.StartSocket();
        SocketServer.Until(() => ChatService.Instance.IsJoinedTeam);
        LuaEnvManager.GetInstance()!.Env!.DoString($"require('Game/Lobby/Challenge').asked = '{asked}'");
        ChatService.Instance.BattleResponseFriendsMatch("u2", 1, "");
        ChatService.Instance.BattleFirendsRematch("u2", 1);
        SocketServer.Until(() => isHeard);
        Assert.Equal(expected, answers);
    }

    [Fact]
    public void A_refusal_is_shown_in_the_readers_language()
    {
        TestContent.OpenTexts();
        FriendMatchData? answer = null;
        SignalBus.OnReplyFriendMatch = data => answer = data;
        ChatSocketManager.Instance.StartSocket();
        SocketServer.Until(() => ChatService.Instance.IsJoinedTeam);
        LuaEnvManager.GetInstance()!.Env!.DoString("require('Game/Lobby/Challenge').asked = 'u1'");
        string Busy() => TansyTools.Instance.GetLocalizedString("win.challenge.busy.tip");
        Locales.Select("de");
        var said = Busy();
        ChatService.Instance.BattleResponseFriendsMatch("u2", 0, said);
        Locales.Select("en");
        SocketServer.Until(() => answer != null);
        Assert.Equal(Busy(), answer!.msg);
        Assert.NotEqual(said, answer.msg);
    }

    [Fact]
    public void Unconfirmed_chat_messages_are_sent_again_after_a_reconnection()
    {
        ChatSocketManager.Instance.StartSocket();
        SocketServer.Until(() => ChatService.Instance.IsJoinedTeam);
        ChatService.Instance.SendChatMsg("hi", TeamPostType.Member);
        ChatService.Instance.JoinChatRoom();
        SocketServer.Until(() => Said().Length == 2);
        var said = Said();
        Assert.Equal(said[0], said[1]);

        var time = System.Text.Json.JsonDocument.Parse(said[0][said[0].IndexOf('{')..]).RootElement.GetProperty("sendTime").GetString();
        _heard = $$"""
            "{\"type\":2,\"uid\":\"u1\",\"mark\":\"u1:{{time}}\"}"
            """;
        var entries = 0;
        ChatSocketManager.Instance.OnChatProtocol = (type, _) => entries += type == 1 ? 1 : 0;
        ChatService.Instance.JoinChatRoom();
        SocketServer.Until(() => entries == 1);
        ChatService.Instance.SendChatMsg("bye", TeamPostType.Member);
        SocketServer.Until(() => Said().Length > 2);
        Assert.Contains("bye", Said()[2]);

        string[] Said()
        {
            lock (_sent)
                return [.. _sent.Where(text => text.StartsWith("1002", StringComparison.Ordinal))];
        }
    }
}
