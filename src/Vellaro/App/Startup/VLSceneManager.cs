using System.Collections;

namespace Vellaro.Tools;

public enum LoadSceneMode
{
    Single,
    Additive,
}

/// <summary>Switches between the game's scenes: loads the next one first, then unloads the old one and frees memory.</summary>
public static class VLSceneManager
{
    private static readonly Dictionary<string, Scene> _aaScenes = [];

    public static bool IsLoadingScene;
    public static bool IsUnloadingScene;

    /// <summary>The last scene asked to unload, and the last one asked to load.</summary>
    public static string PreSceneName = "MainLoading";
    public static string CurSceneName = "MainLoading";

    /// <summary>Called with the name of a scene that failed to load. The previous one stays.</summary>
    public static Action<string>? OnLoadFailed;

    /// <summary>Unloads the scene that is there now, even when the next one has the same name.</summary>
    public static void LoadScene(string targetSceneName, string originalSceneName, Action? onSceneActivated)
    {
        var original = _aaScenes.GetValueOrDefault(originalSceneName) ?? Find(originalSceneName);
        LoadAASceneAsync(targetSceneName, () =>
        {
            if (_aaScenes.GetValueOrDefault(originalSceneName) == original)
                _aaScenes.Remove(originalSceneName);
            if (original == null)
                VLDebug.LogError("SceneManager UnloadSceneAsync Operation is null");
            Unload(originalSceneName, original, null);
            onSceneActivated?.Invoke();
        });
    }

    /// <summary>For routines that only start loading a scene and continue at once. It is added to the others, whatever the mode.</summary>
    public static IEnumerator LoadScene(string sceneName, LoadSceneMode loadSceneMode, Action? onComplete)
    {
        LoadAASceneAsync(sceneName, null);
        onComplete?.Invoke();
        yield return null;
    }

    /// <summary>Scenes are unloaded once the next one has loaded; this only calls back.</summary>
    public static void UnloadScene(string sceneName, Action? onComplete) => onComplete?.Invoke();

    public static void LoadAASceneAsync(string targetSceneName, Action? onComplete)
    {
        if (CurSceneName == targetSceneName)
            VLDebug.LogWarning($"reduplicated load scene {targetSceneName}");
        var previous = CurSceneName;
        (IsLoadingScene, CurSceneName) = (true, targetSceneName);
        VLDebug.Log($"LoadAASceneAsync  Start  ---{targetSceneName} ");
        CoroutineHelper.GetInstance().StartExec(IELoad(targetSceneName, previous, onComplete));
    }

    public static void UnloadAASceneAsync(string targetSceneName, Action? onComplete)
    {
        if (!_aaScenes.Remove(targetSceneName, out var scene))
            VLDebug.LogError($"UnloadAASceneAsync -> {targetSceneName} is invalid");
        Unload(targetSceneName, scene, onComplete);
    }

    public static void UnloadSceneAsync(string targetSceneName, Action? onComplete)
    {
        var scene = Find(targetSceneName);
        if (scene == null)
            VLDebug.LogError("SceneManager UnloadSceneAsync Operation is null");
        Unload(targetSceneName, scene, onComplete);
    }

    public static void ForceGC()
    {
        VLDebug.Log("ForceGC--Start");
        LuaEnvManager.GetInstance()?.FullGC();
        Garbage.CollectUnseen();
        VLDebug.Log("ForceGC--End");
    }

    /// <summary>Spread over several frames.</summary>
    public static void AsyncForceGC() => CoroutineHelper.GetInstance().StartExec(IEForceGC());

    private static Scene? Find(string name) => Scenes.All.FirstOrDefault(s => s.Name == name);

    private static void Unload(string name, Scene? scene, Action? onComplete)
    {
        PreSceneName = name;
        if (scene != null)
        {
            IsUnloadingScene = true;
            Guard.Run(() => Scenes.Unload(scene));
            VLDebug.Log($"UnloadScene:{name} Complete");
            IsUnloadingScene = false;
            Guard.Run(ForceGC);
        }
        onComplete?.Invoke();
    }

    private static IEnumerator IELoad(string name, string previous, Action? onComplete)
    {
        var load = Assets.LoadSceneAsync($"{name}.orrin", true, false);
        yield return load;
        if (load.Result is not { } scene)
        {
            VLDebug.LogError($"{name} load handle is not done, err:{load.Error}");
            (IsLoadingScene, CurSceneName) = (false, previous);
            OnLoadFailed?.Invoke(name);
            yield break;
        }
        load.Activate();
        _aaScenes[name] = scene;
        Scenes.SetActive(scene);
        IsLoadingScene = false;
        VLDebug.Log($"LoadAASceneAsync  ActivateAsync  Completed  ---{name}");
        onComplete?.Invoke();
    }

    private static IEnumerator IEForceGC()
    {
        GC.Collect();
        yield return null;
        LuaEnvManager.GetInstance()?.FullGC();
    }
}
