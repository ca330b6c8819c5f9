using Orrin.Lua;
using Vellaro.Match3;
using Vellaro.Match3.Managers;
using Vellaro.Match3.Services;
using Vellaro.Server.Players;
using Vellaro.Tools;
using ZEPHEngine.Lua;

namespace Vellaro.Bench;

/// <summary>`windows [NAMES] [--in LANGUAGES] [--later DAYS] [--player NUMBER] [--pictures FOLDER [--silent SECONDS]]`: opens and closes
/// every page and window of the lobby ten times, then in each other language and window shape. In each of them it also visits the
/// lobby as players do: from page to page, with the guide, and with windows over whatever was there before. Then it does the same
/// with the events of other days, and shows a battle, a victory and a defeat. Reports errors, leftovers, texts with too little room,
/// texts that are too small to read, and texts and buttons off the screen. With a folder, it saves a picture of each screen instead.
/// Names and languages are separated by commas. `--later` shows only that day, `--player` what one of the players of `fidgets` sees.
/// With `--silent`, only windows that ask the server first are pictured, after this long without an answer.</summary>
internal static class WindowsBench
{
    private const int Times = 10;
    private const int StepsToRest = 100;
    private const int StepsToClose = 20;

    private static readonly (int Width, int Height)[] Shapes = [(540, 960), (720, 960), (411, 960)];

    private static LaterClock _clock = null!;
    private static LuaTable _walk = null!, _visit = null!;
    private static GameWindow? _screen;

    public static int Run(string[] args)
    {
        var pictures = args.Option("--pictures");
        if (pictures == null)
            return RunAsync(args, null).Result;
        if (VirtualDisplay.RunAgain(["windows", .. args]) is { } code)
            return code;
        using (_screen = GameWindow.Open("windows", Shapes.Max(s => s.Width), Shapes.Max(s => s.Height), hidden: true))
            return _screen == null ? 1 : RunAsync(args, pictures).Result;
    }

    private static async Task<int> RunAsync(string[] args, string? pictures)
    {
        HttpExchange.Network = Opening.Network;
        _clock = new LaterClock { Days = args.Option("--later", 0) };
        await using var server = await LobbyRun.Open("windows", _clock);
        if (server == null)
            return 1;
        Log.Received += Opening.Hear;
        (_walk, _visit) = (Load("Walk"), Load("Visit"));
        var id = long.Parse(HttpService.Instance.Uid);
        if (args.Option("--player") is { } number)
        {
            var player = new AnyPlayer(int.Parse(number));
            player.Become(server.Database, id, Time.Provider.GetUtcNow());
            Console.Error.WriteLine(player);
        }
        else
            server.Change(id, AnyPlayer.PlayForMonths);
        LogIn();
        var languages = args.Option("--in")?.Split(',') ?? [.. Locales.Available];
        var wanted = args.Length > 0 && !args[0].StartsWith("--") ? args[0].Split(',') : [.. _walk.CallStaticFunc<string>("Names")!.Split(' '), .. BattleScreens.Names];
        var names = wanted.Except(BattleScreens.Names).ToArray();
        if (pictures != null && names.Length > 0)
            TakePictures(names, languages, pictures, args.Option("--silent"));
        else if (names.Length > 0)
        {
            ShowAll(names, languages);
            if (args.Option("--later") == null)
                ShowEvents(names, languages, server.Database, id);
        }
        Log.Received -= Opening.Hear;
        if (BattleScreens.Names.Intersect(wanted).Any())
            ShowBattles(wanted, languages, pictures);
        return Report(wanted.Length, pictures != null);
    }

    private static void ShowAll(string[] names, string[] languages)
    {
        var times = Times;
        InEach(languages, where =>
        {
            foreach (var name in names)
                Opening.Repeat(_walk, name, where, times);
            times = 1;
            LobbyVisit.Take(_walk, _visit, names, where, (screen, name) => ShownTexts.Check(screen, name, $"{where}, after others"));
        });
    }

    /// <summary>Shows those of the windows that belong to events on the days when they run.</summary>
    private static void ShowEvents(string[] names, string[] languages, Database database, long player)
    {
        foreach (var day in EventDays.After(_clock.GetUtcNow()))
        {
            _clock.Days = day;
            AnyPlayer.TakePartInAll(database, player, _clock.GetUtcNow());
            LogIn();
            var shown = _visit.CallStaticFunc<string>("OfEvents")!.Split(' ').Intersect(names).ToArray();
            if (shown.Length > 0)
                InEach(languages, where =>
                {
                    foreach (var name in shown)
                        Opening.Repeat(_walk, name, $"{where} in {day} days", 1);
                });
        }
    }

    private static void ShowBattles(string[] wanted, string[] languages, string? pictures)
    {
        foreach (var language in languages)
            foreach (var (width, height) in Shapes)
            {
                var where = $"{language}-{width}x{height}";
                BattleScreens.Show(language, width, height, (name, screen) =>
                {
                    Opening.At = $"{name} ({where})";
                    if (!wanted.Contains(name))
                        return;
                    if (pictures != null)
                        Save(Path.Combine(pictures, where), name);
                    else
                        ShownTexts.Check(screen, name, where);
                }, Opening.Hear);
            }
    }

    private static int Report(int windows, bool isOfPictures)
    {
        (string Name, SortedSet<string> Lines)[] found =
        [
            ("faults", Opening.Faults), ("leftovers", Opening.Leftovers),
            ("cut-texts", ShownTexts.Cut), ("small-texts", ShownTexts.Small), ("off-screen", ShownTexts.Outside),
        ];
        foreach (var line in found.SelectMany(kind => kind.Lines))
            Console.Error.WriteLine(line);
        if (isOfPictures)
            return Opening.Faults.Count == 0 ? 0 : 1;
        Console.Error.WriteLine($"the slowest: {Opening.Slowest.Name}");
        Console.WriteLine($"windows: {windows}");
        foreach (var (name, lines) in found)
            Console.WriteLine($"{name}: {lines.Count}");
        Console.WriteLine($"open-ms: {Opening.Milliseconds.Order().ElementAtOrDefault(Opening.Milliseconds.Count / 2):0.0} ms");
        Console.WriteLine($"worst-open-ms: {Opening.Slowest.Milliseconds:0.0} ms");
        return found.Sum(kind => kind.Lines.Count) == 0 ? 0 : 1;
    }

    private static LuaTable Load(string name) =>
        (LuaTable)LuaEnvManager.GetInstance()!.Env!.DoString(File.ReadAllText($"{AppContext.BaseDirectory}/Windows/{name}.lua"))[0]!;

    private static void LogIn()
    {
        var isKnown = false;
        _walk.CallStaticAction<Action>("LogIn", () => isKnown = true);
        LobbyRun.Wait(() => isKnown);
    }

    /// <summary>Reopens the lobby in each language, and shows it in each shape.</summary>
    private static void InEach(string[] languages, Action<string> show)
    {
        foreach (var language in languages)
        {
            var hasChanged = false;
            _walk.CallStaticAction<string, Action>("Speak", language, () => hasChanged = true);
            LobbyRun.Wait(() => hasChanged && MainPageController.Instance?.OnBackCheckAction != null);
            GameLoop.Steps(Time.StepsPerSecond * 2);
            foreach (var (width, height) in Shapes)
            {
                Screen.SetSize(width, height);
                GameLoop.Steps(2);
                show($"{language}-{width}x{height}");
            }
        }
    }

    private static void TakePictures(string[] names, string[] languages, string pictures, string? silence) => InEach(languages, where =>
    {
        var folder = Path.Combine(pictures, where);
        foreach (var name in names)
            TakePicture(name, folder, silence);
        if (silence == null)
            LobbyVisit.Take(_walk, _visit, names, where, (_, name) => Save(folder, name));
    });

    private static void TakePicture(string name, string folder, string? silence)
    {
        Opening.At = name;
        if (silence != null)
            Opening.Network.BeSilent();
        _walk.CallStaticAction("Open", name);
        if (silence == null)
            Opening.ComeToRest();
        GameLoop.Steps(silence == null ? StepsToRest : (int)(double.Parse(silence) * Time.StepsPerSecond));
        if (silence == null || !Opening.Network.IsQuiet)
            Save(folder, name);
        Opening.Network.EndSilence();
        Opening.ComeToRest();
        _walk.CallStaticAction("Close");
        GameLoop.Steps(StepsToClose);
    }

    private static void Save(string folder, string name)
    {
        Directory.CreateDirectory(folder);
        _screen!.Save(Path.Combine(folder, name + ".png"));
    }

    /// <summary>Starts soon after midnight, whenever it runs: then the texts of most countdowns are longest.</summary>
    private sealed class LaterClock : TimeProvider
    {
        private const int MinutesAfterMidnight = 5;

        private readonly TimeSpan _back = System.GetUtcNow().TimeOfDay - TimeSpan.FromMinutes(MinutesAfterMidnight);

        public int Days { get; set; }

        public override DateTimeOffset GetUtcNow() => base.GetUtcNow().AddDays(Days) - _back;
    }
}
