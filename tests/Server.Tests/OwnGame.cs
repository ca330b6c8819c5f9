using Vellaro.Match3;
using Vellaro.Match3.Managers;
using Vellaro.Match3.Services;
using Vellaro.Tools;
using ZEPHEngine.Lua;

namespace Server.Tests;

/// <summary>A game with its own server and folder. A process holds one game at a time, so each test ends the last one and its
/// own.</summary>
public abstract class OwnGame : IAsyncLifetime
{
    private const double LongestWait = 60;
    private static readonly WatchedNetwork Network = new();

    private readonly List<string> _troubles = [];
    private string _folder = "";

    private protected TestServer Server { get; private set; } = null!;

    /// <summary>Unless a test needs another clock, the server's stands still: no search ends and no day begins, however slow the machine
    /// is.</summary>
    private protected virtual TimeProvider? ServerClock => null;
    private protected static HttpService Hall => HttpService.Instance;

    public virtual async ValueTask InitializeAsync()
    {
        Server = await TestServer.Start(ServerClock);
        _folder = Folders.Shared = Folders.Data = Directory.CreateTempSubdirectory("vellaro-game-").FullName;
        End();
        HttpExchange.Network = Network;
        Log.Received += Hear;
    }

    public virtual async ValueTask DisposeAsync()
    {
        End();
        Log.Received -= Hear;
        await Server.DisposeAsync();
        Preferences.Save();
        Directory.Delete(_folder, true);
        GC.SuppressFinalize(this);
    }

    /// <summary>The game's client and scripts, without the lobby.</summary>
    private protected void StartClient()
    {
        Defines.HttpVal.Uri = Server.Address + "/hall";
        VLTimer.CreateInstance();
        Repository.AddScripts(LuaEnvManager.CreateInstance().Env!);
        ConfigResourceLoader.Instance.ReadConfigs();
        Hall.Init();
    }

    /// <summary>Waits in real time, as the server and the disk answer when they can.</summary>
    private protected void Until(Func<bool> condition, Func<string>? explain = null)
    {
        var start = TimeProvider.System.GetTimestamp();
        while (!condition())
        {
            if (TimeProvider.System.GetElapsedTime(start).TotalSeconds > LongestWait)
                Assert.Fail($"{explain?.Invoke() ?? "It never happens"}. {Seen()}\n{string.Join('\n', _troubles.TakeLast(5))}");
            Steps(1);
            Thread.Sleep(1);
        }
    }

    /// <summary>Time passes faster than for players, so it stands still while the server answers: the game would take it for a slow
    /// one.</summary>
    private protected static void Steps(int count)
    {
        for (; count > 0; count--)
        {
            SpinWait.SpinUntil(() => Network.IsQuiet, TimeSpan.FromSeconds(LongestWait));
            GameLoop.Step();
        }
    }

    /// <summary>For the message of a test that waits in vain.</summary>
    private protected virtual string Seen() => "";

    private void Hear(string text, string stack, LogKind kind)
    {
        if (kind != LogKind.Info)
            _troubles.Add(text);
    }

    /// <summary>Requests without an answer would otherwise be repeated for ever, and the next game would complain of a weak
    /// signal.</summary>
    private static void End()
    {
        var requests = HttpService.GetInstance()?.HttpUtil as BaseHttpUtil;
        Scenes.DestroyAll();
        requests?.Destroy();
        Tween.KillAll();
        HttpService.GetInstance()?.Dispose();
        LuaEnvManager.DestroyInstance();
    }
}
