/*
 * Passes scene changes and the start of localization on to VLSceneManager and
 * VLLocalizationSettings, so that scripts and screens can reach them through the loader; no scene
 * state is kept here.
 */
namespace Vellaro.Match3.Managers;

/// <summary>Scenes and texts, for the scripts and the lobby's screens.</summary>
public partial class ConfigResourceLoader
{
    /// <summary>Players who have reached this level have finished the lessons.</summary>
    private const int FirstFreeLevel = 5;

    /// <summary>
    /// Reads and writes the scene manager's own value, so a change made here is seen by code that
    /// uses the manager directly.
    /// </summary>
    public string PreSceneName
    {
        get => VLSceneManager.PreSceneName;
        set => VLSceneManager.PreSceneName = value;
    }

    public string CurSceneName => VLSceneManager.CurSceneName;
    /// <summary>
    /// Asks the stored level on each access, so it changes as the player advances: level 4 is still
    /// tutorial, level 5 isn't.
    /// </summary>
    public bool IsTutorial => PersistentService.Instance.LoadTutorialLevel() < FirstFreeLevel;

    public void LoadScene(string targetSceneName, string originalSceneName) => LoadScene(targetSceneName, originalSceneName, null);

    public void LoadScene(string targetSceneName, string originalSceneName, Action? onSceneActivated) =>
        VLSceneManager.LoadScene(targetSceneName, originalSceneName, onSceneActivated);

    public void LoadAASceneAsync(string targetSceneName, Action? onComplete) => VLSceneManager.LoadAASceneAsync(targetSceneName, onComplete);
    public void UnloadAASceneAsync(string targetSceneName, Action? onComplete) => VLSceneManager.UnloadAASceneAsync(targetSceneName, onComplete);
    public void UnloadSceneAsync(string targetSceneName, Action? onComplete) => VLSceneManager.UnloadSceneAsync(targetSceneName, onComplete);

    public void InitLocale(Action? onLocaleComplete)
    {
        VLDebug.Log("InitLocale");
        VLLocalizationSettings.Initialize(onLocaleComplete);
    }
}
