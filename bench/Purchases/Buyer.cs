using System.Text.Json.Nodes;
using Vellaro.Match3;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Managers;
using Vellaro.Match3.Services;
using Vellaro.Tools;
using ZEPHEngine.Lua;

namespace Vellaro.Bench;

/// <summary>One player: the game without a window, trying every pack of coins in the shop once. Arguments: the hall's address, the
/// player's folder, and a seed; without one (-1) it only waits until nothing is left to be paid out.</summary>
internal static class Buyer
{
    public const string Name = "buyer";

    /// <summary>What it reports: who it is and its coins; that it tries to buy; that all is well. Anything else is a fault.</summary>
    public const string In = "in", Tries = "tries", Done = "done";

    private const int CoinPacks = 5, MostConnections = 10;
    private const double LongestWait = 600;

    private static HttpService Hall => HttpService.Instance;
    private static OrrinIAP Iap => (OrrinIAP)VLIAPManager.Instance.IAP;

    public static int Run(string[] args)
    {
        Log.ToConsole = false;
        (Defines.HttpVal.Uri, Folders.Data, var seed) = (args[0] + "/hall", args[1], int.Parse(args[2]));
        Directory.CreateDirectory(Folders.Data);
        Start();
        LogIn();
        var till = new Till(new Random(seed));
        VLIAPManager.Instance.Use(new OrrinIAP(till));
        ScriptModules.Tell("Game/Managers/IAPTools", tools => tools.CallStaticAction("Open"));
        Tell(!Rest() ? "stuck at the start" : seed < 0 ? Settle(till) : BuyAll());
        return 0;
    }

    private static void Start()
    {
        VLTimer.CreateInstance();
        Repository.AddScripts(LuaEnvManager.CreateInstance().Env!);
        ConfigResourceLoader.Instance.ReadConfigs();
        ConfigResourceLoader.Instance.LoadingPrefab = new SceneObject("cover");
        new SceneObject("threads").AddComponent<OrrinMainThreadDispatcher>();
        Hall.Init();
    }

    private static void LogIn()
    {
        for (var isIn = false; !isIn;)
        {
            var isAnswered = false;
            Hall.UserLogin(new SLoginParam(), _ => isIn = isAnswered = true, (_, _) => isAnswered = true);
            Until(() => isAnswered);
        }
        Tell($"{In} {Hall.Uid} {Hall.LoginResult!.team!.coin}");
    }

    private static string BuyAll()
    {
        List<ShopCommodity>? packs = null;
        while (packs == null)
        {
            var isAnswered = false;
            Hall.RequestShopInfo(new SRefreshShopData(), shop =>
            {
                packs = [.. shop!.shopProduct!.Where(offer => offer.region == CoinPacks && offer.buyCount < offer.limit)];
                isAnswered = true;
            }, (_, _) => isAnswered = true);
            Until(() => isAnswered);
        }
        foreach (var pack in packs)
        {
            Tell(Tries);
            var ends = 0;
            VLIAPManager.Instance.Purchase(new() { ["productId"] = pack.productId!, ["goodsId"] = (long)pack.id, ["purchase_source"] = "shoppage" },
                (_, _) => ends++, () => ends++);
            if (!Until(() => ends > 0) || !Rest() || ends > 1)
                return $"stuck with {pack.productId}: {ends} ends, {Iap.VLState}, cover {TansyTools.Instance.IsLoading}";
        }
        return Done;
    }

    /// <summary>Connects as often as needed, as a store hands over one purchase of each product per connection.</summary>
    private static string Settle(Till till)
    {
        for (var i = 0; i < MostConnections; i++)
        {
            till.SettleAll();
            Iap.InitPurchasing();
            if (!Rest())
                return $"stuck with what was left: {Iap.VLState}, cover {TansyTools.Instance.IsLoading}";
            var waiting = -1;
            Hall.RequestStore<string>("connect", [], text => waiting = (JsonNode.Parse(text!)!["waiting"]!.AsArray().Count + JsonNode.Parse(text!)!["owed"]!.AsArray().Count), null);
            Until(() => waiting >= 0);
            if (waiting == 0)
                return Done;
        }
        return "purchases stay unconfirmed";
    }

    /// <summary>Waits until no purchase is running and nothing covers the screen.</summary>
    private static bool Rest() => Until(() => !Iap.IsInitializing && Iap.VLState == OrrinIAP.VLPurchaseState.None && !TansyTools.Instance.IsLoading);

    private static bool Until(Func<bool> condition)
    {
        for (var left = Time.ToSteps(LongestWait); left > 0 && !condition(); left--)
        {
            GameLoop.Step();
            Task.Delay(TimeSpan.FromMilliseconds(1), TimeProvider.System).Wait();
        }
        return condition();
    }

    private static void Tell(string line)
    {
        Console.WriteLine(line);
        Console.Out.Flush();
    }

    /// <summary>Answers its dialog at random: most offers are bought, some are paid for later, some are left.</summary>
    private sealed class Till(Random random) : PlayMoneyStore
    {
        public void SettleAll()
        {
            foreach (var owed in Owing.ToArray())
                Settle(owed, true);
        }

        protected override void Ask(StoreProduct product, string goods, Action<string> answer)
        {
            if (random.Next(2) == 0 && Owing is [var oldest, ..])
                Settle(oldest, random.Next(3) > 0);
            answer(random.Next(10) switch { 0 => "cancel", 1 or 2 => "later", _ => "buy" });
        }
    }
}
