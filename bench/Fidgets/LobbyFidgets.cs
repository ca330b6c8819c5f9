using Orrin.Lua;
using Vellaro.Match3;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Managers;
using Vellaro.Match3.Services;
using Vellaro.Match3.Views;
using Vellaro.Tools;
using ZEPHEngine.Lua;
using Pointer = Orrin.Pointer;

namespace Vellaro.Bench;

/// <summary>`fidgets lobby MINUTES [FIRST]`: one player after another, forty minutes each, all over the lobby. They press,
/// double-click, drag and hit Escape at random, while videos, purchases and challenges are under way, days begin, events end,
/// and the server takes its time. Once a minute they must find their way back to the first page, which must respond. FIRST is
/// the number of the first player. With `--failing`, some answers are empty and scripts fail at random moments: nobody may get
/// stuck for it.</summary>
internal static class LobbyFidgets
{
    private const int MinutesEach = 40, MostAtOnce = 2;
    private const string Alone = "--alone", Failing = "--failing";

    /// <summary>Purchases this close together, by presses at the same place, come from one double click.</summary>
    private const int StepsOfDoubleClick = 30;

    private const int PressesToLeave = 80;
    private const double SecondsToSettle = 3, SecondsBetweenPresses = 0.6;

    private static readonly TimeSpan TimeOfPocketMoney = TimeSpan.FromDays(280);

    /// <summary>Windows with goods stay until these are pressed. In a dialog above them, the button on the left is the harmless
    /// one.</summary>
    private static readonly string[] Steps = ["box", "skip", "collect", "left"];

    private static readonly string[] Tempting = ["watch", "film", "buy", "price", "pay", "collect", "claim", "spin", "yes", "right"];

    /// <summary>What must not happen, then what was under way.</summary>
    private static readonly string[] Results = ["stuck", "double-purchases", "errors", "purchases", "videos", "challenges", "challenges-answered", "days-begun", "events-ended"];
    private const int Faults = 3;

    private static readonly SortedSet<string> Stuck = [], Doubles = [], Errors = [];
    private static readonly List<string> Latest = [];
    private static SlowNetwork _network = null!;
    private static LuaTable _lobby = null!;
    private static Random _random = new(0);
    private static Hand _hand = new(_random);
    private static bool _isDown, _isFailing;
    private static long _pressedAt;
    private static int _player, _minute, _purchases, _videos, _challenges;

    private static string Now => $"player {_player}, minute {_minute}";

    public static int Run(string[] args)
    {
        _isFailing = args.Contains(Failing);
        args = [.. args.Where(arg => arg != Failing)];
        var (minutes, first) = (args.Length > 0 ? int.Parse(args[0]) : 2000, args.Length > 1 ? int.Parse(args[1]) : 0);
        if (args.Contains(Alone))
            return RunAsync(first, minutes).Result;
        var totals = new int[Results.Length];
        var players = new Queue<int>(Enumerable.Range(first, (minutes + MinutesEach - 1) / MinutesEach));
        Task.WaitAll([.. Enumerable.Range(0, MostAtOnce).Select(_ => Task.Run(() =>
        {
            while (Next() is { } player)
            {
                using var process = OwnProcess.Start(["fidgets", "lobby", Math.Min(minutes, MinutesEach), player, Alone, _isFailing ? Failing : ""]);
                var lines = process.StandardOutput.ReadToEnd().Split('\n');
                process.WaitForExit();
                lock (totals)
                    for (var i = 0; i < Results.Length; i++)
                        // A process that reports nothing has crashed.
                        totals[i] += lines.FirstOrDefault(line => line.StartsWith(Results[i] + ":", StringComparison.Ordinal)) is { } line
                            ? int.Parse(line.Split(' ')[1]) : i == 0 ? 1 : 0;
            }
        }))]);
        Console.WriteLine($"minutes: {minutes}");
        for (var i = 0; i < Results.Length; i++)
            Console.WriteLine($"{Results[i]}: {totals[i]}");
        var isFine = totals.Take(Faults).Sum() == 0;
        if (!isFine)
            Console.Error.WriteLine($"`fidgets lobby {MinutesEach} NUMBER` repeats a player.");
        return isFine ? 0 : 1;

        int? Next()
        {
            lock (players)
                return players.TryDequeue(out var player) ? player : null;
        }
    }

    private static async Task<int> RunAsync(int player, int minutes)
    {
        (_player, _random) = (player, new Random(player));
        _hand = new Hand(_random);
        var who = new AnyPlayer(player);
        HttpExchange.Network = _network = new SlowNetwork(new Random(player), who.StepsToAnswer);
        App.Browser = _ => true;
        await using var server = await LobbyRun.Open("fidgets", new SteppedClock(who.Arrival - TimeOfPocketMoney));
        if (server == null)
            return 1;
        LobbyRun.Clock!.Advance(TimeOfPocketMoney);
        who.Become(server.Database, long.Parse(HttpService.Instance.Uid), LobbyRun.Clock.GetUtcNow());
        var scripts = LuaEnvManager.GetInstance()!.Env!;
        using var walk = (LuaTable)scripts.DoString(File.ReadAllText(AppContext.BaseDirectory + "/Windows/Walk.lua"))[0]!;
        var isKnown = false;
        walk.CallStaticAction<Action>("LogIn", () => isKnown = true);
        LobbyRun.Wait(() => isKnown);
        var speaks = false;
        walk.CallStaticAction<string, Action>("Speak", who.Language, () => speaks = true);
        LobbyRun.Wait(() => speaks);
        _lobby = (LuaTable)scripts.DoString(File.ReadAllText(AppContext.BaseDirectory + "/Fidgets/Lobby.lua"))[0]!;
        Reopen();
        Log.Received += Hear;
        VLADManager.Instance.OnRewardClose += (_, _) => _videos++;
        _network.IsSlow = true;
        if (_isFailing)
            _lobby.CallStaticAction("Fail", player);
        var (begun, running) = (LobbyRun.Clock.GetUtcNow(), AnyPlayer.RunsAt(LobbyRun.Clock.GetUtcNow()));
        for (_minute = 1; _minute <= minutes; _minute++)
        {
            for (var step = 0; step < Time.StepsPerSecond * 60;)
                foreach (var (at, isDown) in Draw())
                {
                    Step(at, isDown);
                    step++;
                }
            CheckPage();
        }
        Log.Received -= Hear;
        var end = LobbyRun.Clock.GetUtcNow();
        int[] counts =
        [
            Stuck.Count, Doubles.Count, Errors.Count, _purchases, _videos, _challenges, _lobby.Get<int>("answers"),
            (end.Date - begun.Date).Days, running.Count(run => !run.IsOnAt(end.ToUnixTimeMilliseconds())),
        ];
        foreach (var (name, count) in Results.Zip(counts))
            Console.WriteLine($"{name}: {count}");
        if (counts.Take(Faults).Sum() == 0)
            return 0;
        Console.Error.WriteLine(who);
        return 1;
    }

    private static void Reopen()
    {
        var before = MainPageController.Instance;
        Assets.LoadSceneAsync("PreloadMainPage.orrin");
        WaitForPage(before);
    }

    private static void WaitForPage(MainPageController? before = null)
    {
        var isThere = LobbyRun.Wait(() =>
        {
            _network.Deliver();
            return MainPageController.Instance is { OnBackCheckAction: not null } page && page != before;
        });
        if (!isThere)
            throw new TimeoutException($"{Now}: the lobby does not open");
    }

    private static void Step(Vector2 at, bool isDown)
    {
        _pressedAt = isDown && !_isDown ? Time.Step : _pressedAt;
        _isDown = isDown;
        Pointer.Feed(at, isDown);
        GameLoop.Step();
        Keys.Feed([]);
        LobbyRun.Clock!.Advance(TimeSpan.FromSeconds(1.0 / Time.StepsPerSecond));
        _network.Deliver();
        // The lobby is loaded again after a change of language.
        if (MainPageController.Instance is not { OnBackCheckAction: not null })
            WaitForPage();
    }

    private static void Rest(double seconds)
    {
        for (var i = Time.ToSteps(seconds); i > 0; i--)
            Step(Pointer.Position, false);
    }

    // What the player does ----------------------------------------------------------------------------------------------------

    private static IEnumerable<(Vector2 At, bool IsDown)> Draw()
    {
        var act = _random.Next(100);
        if (act < 70)
            return _hand.Press(act < 62 ? AnyButton() : AnyPoint(), _random.Next(3) == 0 ? _random.Next(2, 5) : 1)
                .Concat(Hand.Rest(_random.Next(4) == 0 ? _random.Next(200) : _random.Next(30)));
        if (act < 85)
            return _hand.Drag(AnyPoint(), AnyPoint());
        if (act < 95)
            PressBack();
        else if (act < 97)
            Challenge();
        else
            _lobby.CallStaticAction("Tempt", _random.Next());
        return Hand.Rest(_random.Next(1, 60));
    }

    private static void PressBack()
    {
        Note("back key");
        Keys.Feed([Key.Back]);
    }

    private static void Challenge()
    {
        Note("challenge");
        Guard.Run(() => _challenges += _lobby.CallStaticFunc<int, bool>("Challenge", _random.Next()) ? 1 : 0);
    }

    private static Vector2 AnyPoint() => Buttons().Any(LeavesGame) ? Vector2.One : new(_random.Next(Screen.Width), _random.Next(Screen.Height));

    /// <summary>Newer windows come last, and are what players press most, together with what brings videos and goods.</summary>
    private static Vector2 AnyButton()
    {
        var all = Buttons().Where(button => !LeavesGame(button)).ToArray();
        if (all.Length == 0)
            return AnyPoint();
        var tempting = all.Where(button => Tempting.Contains(button.Name)).ToArray();
        var chosen = tempting.Length > 0 && _random.Next(4) == 0 ? tempting[_random.Next(tempting.Length)]
            : all[Math.Max(_random.Next(all.Length), _random.Next(all.Length))];
        Note(PathOf(chosen.Transform));
        return PlaceOf(chosen);
    }

    private static IEnumerable<Button> Buttons() =>
        Scenes.All.Append(Scenes.Kept).SelectMany(scene => scene.Roots).SelectMany(root => root.GetComponentsInChildren<Button>()).Where(button => button.CanPress);

    private static bool LeavesGame(Button button) =>
        button.Object.GetComponentInParent<UICommonTipView>()?._titleText?.Text == TansyTools.Instance.GetLocalizedString("home.quit");

    private static Vector2 PlaceOf(Button button) => View.WorldToScreen(button.Rect!.Center);

    private static string PathOf(Transform at) => string.Join('/', Above(at).Reverse().Select(part => part.Object.Name));

    private static string TopAt(Vector2 place) => HitTest.At(new PointerEvent { Position = place }) is { } top ? PathOf(top.Transform) : "nothing";

    private static IEnumerable<Transform> Above(Transform? at)
    {
        for (; at != null; at = at.Parent)
            yield return at;
    }

    // What went wrong ---------------------------------------------------------------------------------------------------------

    /// <summary>The player calms down and returns to the first page, where a press must still open the shop.</summary>
    private static void CheckPage()
    {
        Rest(SecondsToSettle);
        for (var left = PressesToLeave; !IsFree(); left--)
        {
            if (left == 0)
            {
                Fail($"no way back from {Shown()}");
                return;
            }
            // A button may offer a video first: one more press of the key takes back each step.
            if (left % 3 == 0 && Buttons().Where(button => Steps.Contains(button.Name)).ToArray() is { Length: > 0 } steps)
                Tap(steps[_random.Next(steps.Length)]);
            else
                Keys.Feed([Key.Back]);
            Rest(SecondsBetweenPresses);
        }
        var shop = Buttons().First(button => button.Name == "shop" && button.Transform.Parent!.Object.Name == "pages");
        Tap(shop);
        Rest(SecondsBetweenPresses);
        if (IsFree())
            Fail($"the first page does not answer below {TopAt(PlaceOf(shop))}");
        Keys.Feed([Key.Back]);
        Rest(SecondsBetweenPresses);
    }

    private static void Tap(Button button)
    {
        Step(PlaceOf(button), true);
        Step(PlaceOf(button), false);
    }

    private static void Fail(string what)
    {
        Report(Stuck, what);
        Reopen();
    }

    private static void Report(SortedSet<string> kind, string what)
    {
        if (!kind.Add(what))
            return;
        Console.Error.WriteLine($"{Now}: {what}, after {string.Join(", ", Latest)}");
    }

    private static bool IsFree() => _lobby.CallStaticFunc<bool>("IsFree");
    private static string Shown() => _lobby.CallStaticFunc<string>("Shown")!;

    private static void Note(string what)
    {
        const int most = 8;
        Latest.Add(what);
        if (Latest.Count > most)
            Latest.RemoveAt(0);
    }

    private static void Hear(string text, string stack, LogKind kind)
    {
        if (kind is not (LogKind.Error or LogKind.Exception))
            return;
        var line = text.Split('\n')[0];
        if (_isFailing)
            Note(line);
        else
            Report(Errors, line);
    }

    private sealed class SlowNetwork(Random random, int longest) : WatchedNetwork
    {
        private const int AnswersBetweenEmpty = 12;
        private static readonly string[] Purchases = ["buyGoods", "buyFreeGoods", "getCopperCoin", "unlockLevel", "store/buy"];

        private readonly List<(long Step, TaskCompletionSource Arrival)> _answers = [];
        private long _boughtAt = -StepsOfDoubleClick;
        private Vector2 _boughtWith;
        private Task<HttpResponseMessage>? _bought;

        public bool IsSlow { get; set; }

        /// <summary>Waits until the server has answered, as its own time doesn't count, then delivers the answers that are due.</summary>
        public void Deliver()
        {
            SpinWait.SpinUntil(() => IsQuiet);
            TaskCompletionSource[] due;
            lock (_answers)
            {
                due = [.. _answers.Where(answer => answer.Step <= Time.Step).Select(answer => answer.Arrival)];
                _answers.RemoveAll(answer => answer.Step <= Time.Step);
            }
            foreach (var arrival in due)
                arrival.SetResult();
        }

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            var path = request.RequestUri!.AbsolutePath;
            var answer = Pass(request);
            if (IsSlow && Purchases.Any(name => path.EndsWith(name, StringComparison.Ordinal)))
            {
                // Purchases may also wait for each other; then both were pressed before. Whoever was refused may try again.
                var isDouble = _pressedAt > _boughtAt && Time.Step - _boughtAt < StepsOfDoubleClick && Vector2.Distance(Pointer.Position, _boughtWith) < PointerEvents.DragThreshold;
                if (isDouble && await HasBought(_bought) && await HasBought(answer))
                    Report(Doubles, path);
                _purchases++;
                (_boughtAt, _boughtWith, _bought) = (Time.Step, Pointer.Position, answer);
            }
            if (!IsSlow)
                return await answer;
            var arrival = new TaskCompletionSource();
            lock (_answers)
                _answers.Add((Time.Step + random.Next(longest), arrival));
            var response = await answer;
            await arrival.Task;
            if (_isFailing && random.Next(AnswersBetweenEmpty) == 0)
                response.Content = new StringContent("""{"code":200,"data":{}}""");
            return response;
        }

        private static async Task<bool> HasBought(Task<HttpResponseMessage>? answer) =>
            answer != null && (await (await answer).Content.ReadAsStringAsync()).StartsWith("{\"code\":200", StringComparison.Ordinal);
    }
}
