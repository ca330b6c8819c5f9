namespace Vellaro.Match3.Presenters;

/// <summary>The layouts of a new player's first battles.</summary>
public partial class LevelPresenter
{
    /// <summary>From this level on, the player has finished the lessons.</summary>
    private const int FirstFreeLevel = 5;

    private static readonly Dictionary<int, string> GroupDLevels = new()
    {
        [1] = "TutorialD_1",
        [2] = "Tutorial_2",
        [3] = "Tutorial_3",
        [4] = "TutorialD_2",
    };

    private static readonly Dictionary<int, string> UsualLevels = new() { [2] = "Tutorial_2", [3] = "Tutorial_3" };

    private static bool IsTutorialGame() =>
        ScriptModules.AskInstance("Game/Model/ModelManager", model => model.CallFunc<bool>("IsTutorialGame"));

    private static bool IsTutorialGroup(string group) =>
        ScriptModules.AskInstance("Game/ABTestTutorial/TestTutorialControl", control => control.CallFunc<bool>($"IsTutorial{group}"));

    private void SelectLevel()
    {
        var level = PersistentService.Instance.LoadTutorialLevel();
        var isLesson = IsTutorialGame() && !IsTutorialGroup("A") && !IsTutorialGroup("C");
        var name = isLesson && IsTutorialGroup("B") ? "Tutorial_1"
            : (isLesson && IsTutorialGroup("D") ? GroupDLevels : UsualLevels).GetValueOrDefault(level);
        if (name != null)
            BattleResourceLoader.Instance.SetTutorialLevel(name);
    }
}
