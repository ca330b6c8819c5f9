using Vellaro.Match3.Datas;
using Vellaro.Match3.Managers;
using Vellaro.Tools;

namespace Vellaro.Bench;

/// <summary>A practice battle at its first move, then as a victory and as a defeat.</summary>
internal static class BattleScreens
{
    private const double SecondsToRest = 2;
    private const double LongestEnd = 30;

    public static readonly string[] Names = ["battle", "victory", "defeat"];

    /// <summary>`shown` gets each screen's name and object. `hear` gets what is logged once the battle has opened:
    /// requests that the lobby left behind may still fail before.</summary>
    public static void Show(string language, int width, int height, Action<string, SceneObject> shown, Action<string, string, LogKind> hear)
    {
        Screen.SetSize(width, height);
        VLLocalizationSettings.CurrentLanguage = language;
        var hasChanged = false;
        ConfigResourceLoader.Instance.InitLocale(() => hasChanged = true);
        LobbyRun.Wait(() => hasChanged);
        foreach (var hasWon in new[] { true, false })
            using (new ShownBattle(1, ""))
            {
                Log.Received += hear;
                GameLoop.Steps(Time.ToSteps(SecondsToRest));
                var screen = ShownBattle.Controller.UIBattlePresenter!.Object;
                if (hasWon)
                    shown("battle", screen);
                End(hasWon, screen);
                shown(hasWon ? "victory" : "defeat", screen);
                Log.Received -= hear;
            }
    }

    private static void End(bool hasWon, SceneObject screen)
    {
        (BattleInfo.UserInfo!.Score, BattleInfo.OpInfo!.Score) = hasWon ? (148, 112) : (97, 131);
        ShownBattle.Controller.LevelPresenter.HandleEndBattle(
            hasWon ? new WBattleOverResult { win = true, star = 2, coins = 25, rewardCup = 28 } : new WBattleOverResult { coins = 5, rewardCup = -14 });
        var next = screen.Find("matchOver/continue")!;
        var result = screen.Find("result")!;
        GameLoop.StepUntil(() =>
        {
            if (next.ActiveInHierarchy)
                next.GetComponent<Button>()!.Click();
            return result.ActiveInHierarchy;
        }, LongestEnd);
        GameLoop.Steps(Time.ToSteps(SecondsToRest));
    }
}
