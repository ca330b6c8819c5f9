using System.Globalization;
using Orrin.Lua;
using Vellaro.Match3;
using Vellaro.Match3.Services;
using Vellaro.Match3.Views;
using ZEPHEngine.Lua;

namespace Vellaro.Bench;

/// <summary>`tutorial [accounts] [seed]`: from an empty account to the end of the third battle, with random taps and swipes, a
/// window that changes its shape, and a restart of the program after every step that the guide shows.</summary>
internal static class TutorialBench
{
    public const string Client = "tutorial-client";
    private const int MostRuns = 60, LastBattle = 3;
    private const int StepsToStandStill = 90 * Time.StepsPerSecond;
    private const string Done = "done", Killed = "killed", Stuck = "stuck";

    private static readonly (int Width, int Height)[] Shapes = [(540, 960), (720, 960), (411, 960), (540, 1260)];

    private static LuaTable? _pupil;
    private static Random _random = new(1);

    public static int Run(string[] args)
    {
        var (accounts, seed) = (args.Length > 0 ? int.Parse(args[0]) : 10, args.Length > 1 ? int.Parse(args[1]) : 1);
        var server = TestServer.Start(TimeProvider.System).GetAwaiter().GetResult();
        var (stuck, repeated, starts) = (0, 0, 0);
        Parallel.For(0, accounts, new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) }, account =>
        {
            var folder = Directory.CreateTempSubdirectory("vellaro-tutorial-").FullName;
            var (lines, end) = (new List<string>(), Killed);
            for (var run = 0; run < MostRuns && end == Killed; run++)
            {
                using var client = OwnProcess.Start([Client, folder, server.Address, seed * 10000 + account * 100 + run]);
                var words = client.StandardOutput.ReadToEnd().Split('\n');
                client.WaitForExit();
                end = Array.Find(words, w => w.StartsWith("end ", StringComparison.Ordinal))?[4..] ?? $"{Stuck}: the program ended with {client.ExitCode}";
                lines.AddRange(words.Where(w => w.Contains(':') && !w.StartsWith("end ", StringComparison.Ordinal)));
                Interlocked.Increment(ref starts);
            }
            // Repeats of finished steps, of spoken lines, and of lobby sentences that the player had already left.
            var twice = lines.Where((line, i) => line.Split(':') switch
            {
                ["again", _] => true,
                ["line", _] => lines.IndexOf(line) < i,
                ["tour", var words] => lines.IndexOf("left:" + words, 0, i) >= 0,
                _ => false,
            }).ToArray();
            if (end != Done || twice.Length > 0)
                Console.Error.WriteLine($"account {account}: {end}; {string.Join(' ', lines)}");
            Interlocked.Add(ref repeated, twice.Length);
            if (end != Done)
                Interlocked.Increment(ref stuck);
            Directory.Delete(folder, true);
        });
        server.DisposeAsync().AsTask().Wait();
        Console.WriteLine($"accounts: {accounts}");
        Console.WriteLine($"starts: {starts}");
        Console.WriteLine($"stuck: {stuck}");
        Console.WriteLine($"repeated: {repeated}");
        return stuck + repeated == 0 ? 0 : 1;
    }

    /// <summary>One run of the program: folder, server, seed.</summary>
    public static int RunClient(string[] args)
    {
        Folders.Shared = Folders.Data = args[0];
        _random = new Random(int.Parse(args[2]));
        Log.ToConsole = false;
        var fault = "";
        Log.Received += (text, stack, kind) => fault = fault == "" && kind is LogKind.Error or LogKind.Exception ? text.Split('\n')[0] : fault;
        LobbyRun.Begin(args[1]);
        if (!LobbyRun.Wait(() => MainPageController.Instance != null))
            return End($"{Stuck}: the lobby does not open {fault}");
        _pupil = (LuaTable)LuaEnvManager.GetInstance()!.Env!.DoString(File.ReadAllText(AppContext.BaseDirectory + "/Lessons/Pupil.lua"))[0]!;
        var (sign, changedAt, killAt) = ("", Time.Step, long.MaxValue);
        while (true)
        {
            Act();
            foreach (var word in Ask("Said").Split(' ', StringSplitOptions.RemoveEmptyEntries))
            {
                Console.WriteLine(word);
                // Now and then the program ends while the step is shown, or just after it.
                if (word.Split(':') is ["step" or "tour" or "left", _] && killAt == long.MaxValue)
                    killAt = Time.Step + _random.Next(10, 600);
            }
            if (fault != "")
                return End($"{Stuck}: {fault}");
            if (PersistentService.Instance.LoadTutorialLevel() > LastBattle)
                return End(Done);
            if (Time.Step >= killAt)
                return End(Killed);
            if (Ask("Sign") is var now && now != sign)
                (sign, changedAt) = (now, Time.Step);
            if (Time.Step - changedAt > StepsToStandStill)
                return End($"{Stuck}: nothing moves in {Scenes.Active.Name}, {Match3Controller.Instance?.FsmOwner.CurStateName}, {sign}, asked for '{Ask("Asked")}'");
        }
    }

    private static int End(string how)
    {
        Console.WriteLine("end " + how.ReplaceLineEndings(" "));
        return 0;
    }

    private static string Ask(string name) => _pupil!.CallStaticFunc<string>(name)!;

    private static void Act()
    {
        if (_random.Next(40) == 0)
        {
            var (width, height) = Shapes[_random.Next(Shapes.Length)];
            Screen.SetSize(width, height);
        }
        if (ButtonThat() is { } button)
            button.Click();
        else if (Match3Controller.Instance != null)
            Play();
        else if (MainPageController.Instance != null)
            Walk();
        // The server answers in its own time.
        for (var i = 0; i < 20; i++)
        {
            GameLoop.Step();
            if (Match3Controller.Instance?.FsmOwner.CurStateName is null or "CheckRoundState")
                Thread.Sleep(1);
        }
    }

    /// <summary>The button that leads on where no board is played.</summary>
    private static Button? ButtonThat() => new[]
        {
            Scenes.FindObject<TutorialDialogueView>()?.Object.Find("go"),
            Scenes.FindObject<UIMatchOverTip>()?.Object.Find("continue"),
            Scenes.FindObject<UIResultView>()?.Object.Find("window/ok"),
        }.FirstOrDefault(o => o is { ActiveInHierarchy: true })?.GetComponent<Button>();

    /// <summary>Through the lobby to the next battle.</summary>
    private static void Walk()
    {
        if (_random.Next(3) == 0)
            Press(Anywhere(0f));
        else if (Places("Way") is [var x, var y])
            Press(On(x, y));
    }

    private static void Play()
    {
        var places = Places("Asked");
        if (_random.Next(3) == 0)
            Drag(Anywhere(), Anywhere());
        else if (_random.Next(3) == 0)
            Press(Anywhere());
        else if (places is [var x, var y, ..])
            Drag(On(x, y), places.Length > 2 ? On(places[2], places[3]) : On(x, y));
        else
            _pupil!.CallStaticAction("Play");
    }

    private static float[] Places(string name) =>
        Ask(name).Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(n => float.Parse(n, CultureInfo.InvariantCulture)).ToArray();

    private static Vector2 On(float x, float y) => View.WorldToScreen(new Vector3(x, y, 0f));

    /// <summary>On the board or above it; the buttons below lead out of the battle.</summary>
    private static Vector2 Anywhere(float lowest = 0.2f) => new(_random.Next(Screen.Width), Screen.Height * (lowest + (0.95f - lowest) * _random.NextSingle()));

    private static void Press(Vector2 at) => Drag(at, at);

    private static void Drag(Vector2 from, Vector2 to)
    {
        foreach (var (at, isDown) in new[] { (from, false), (from, true), ((from + to) / 2f, true), (to, true), (to, false), (to, false) })
        {
            Pointer.Feed(at, isDown);
            GameLoop.Step();
        }
    }
}
