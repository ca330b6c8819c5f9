using System.Runtime;
using Vellaro.Match3;
using Vellaro.Tools;
using ZEPHEngine.Lua;

namespace Vellaro.Bench;

/// <summary>What the main thread does for each frame while a player swipes down and up a page with 200 characters.</summary>
internal static class CardsFrameBench
{
    private const int Cards = 200;
    private const int StepsToRest = 5 * Time.StepsPerSecond;

    public static int Run() => VirtualDisplay.RunAgain(["frame", "cards"]) ?? RunAsync().Result;

    private static async Task<int> RunAsync()
    {
        GCSettings.LatencyMode = GCLatencyMode.SustainedLowLatency;
        var network = new WatchedNetwork();
        HttpExchange.Network = network;
        using var window = GameWindow.Open("cards", 540, 960);
        await using var server = await LobbyRun.Open("cards");
        if (window == null || server == null)
            return 1;
        LuaEnvManager.GetInstance()!.Env!.DoString($$"""
            local cards = require("Game/Config/card_config")
            for i = #cards + 1, {{Cards}} do cards[i] = cards[(i - 1) % 32 + 1] end
            """);
        // The lobby's own requests must not count for the page.
        for (var i = 0; i < StepsToRest; i++)
        {
            SpinWait.SpinUntil(() => network.IsQuiet);
            GameLoop.Step();
        }
        var page = MainPageController.Instance!.CardSelectPresenter!;
        ListFrames.Measure(window, () => page.Open(default), () => page._scrollRtsfm!.Object.GetComponent<ScrollView>()!);
        Environment.Exit(0);
        return 0;
    }
}
