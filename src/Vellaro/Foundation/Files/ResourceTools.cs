using System.Collections;

namespace Vellaro.Tools;

/// <summary>Loads content for native code and scripts. Callers that load a lot keep the handles in their own list and release them
/// together.</summary>
public static class ResourceTools
{
    public static AssetHandle<T> LoadResource<T>(string resName, List<AssetHandle>? handles = null) where T : class =>
        Keep(Assets.LoadAsync<T>(resName), handles);

    public static AssetHandle<List<T>> LoadResources<T>(List<string> addresses, List<AssetHandle>? handles = null) where T : class =>
        Keep(Assets.LoadAllAsync<T>(addresses), handles);

    /// <summary>Everything with the label.</summary>
    public static AssetHandle<List<T>> LoadResources<T>(string tagName, List<AssetHandle>? handles = null) where T : class =>
        Keep(Assets.LoadAllAsync<T>(tagName), handles);

    /// <summary>Everything under a key, loaded before this returns; the caller releases the handle.</summary>
    public static AssetHandle<List<T>> LoadAsset<T>(string assetPath) where T : class
    {
        var handle = Assets.LoadAllAsync<T>(assetPath);
        handle.WaitForCompletion();
        if (handle.Status != LoadStatus.Succeeded)
            Log.Error($"ResourceTools:LoadAsset load {assetPath} failed.");
        return handle;
    }

    public static byte[]? LoadAssetBytes(string assetPath)
    {
        if (Assets.Exists(assetPath) && Assets.Load<TextAsset>(assetPath) is { } text)
            return text.Bytes;
        Log.Error("ResourceTools::LoadAssetBytes->assetpath = " + assetPath);
        return null;
    }

    /// <summary>The template is released when the callback returns, so copies must be made there.</summary>
    public static void LoadPrefab(string assetPath, Action<SceneObject?>? onLoaded)
    {
        var handle = Assets.LoadAsync<SceneObject>(assetPath);
        handle.WaitForCompletion();
        if (handle.Result == null)
            Log.Error("ResourceTools::LoadPrefab->assetpath = " + assetPath);
        onLoaded?.Invoke(handle.Result);
        handle.Release();
    }

    public static void LoadPrefabAsync(string path, Action<SceneObject?>? onLoaded) =>
        Assets.LoadAsync<SceneObject>(path).Completed += handle =>
        {
            onLoaded?.Invoke(handle.Result);
            handle.Release();
        };

    /// <summary>A built-in template, available before any content is loaded.</summary>
    public static SceneObject? ResourcesLoad(string path) => Assets.Load<SceneObject>($"BuiltIn/{path}.prefab");

    /// <summary>Destroys copies. The content itself is freed with its handles.</summary>
    public static void UnloadAsset(object? asset)
    {
        var o = asset is Component component ? component.OrNone()?.Object : asset as SceneObject;
        if (o is { Exists: true, IsCopy: true })
            EngineObject.Destroy(o);
    }

    public static void UnloadAssets<T>(List<T>? list)
    {
        foreach (var asset in list ?? [])
            UnloadAsset(asset);
        list?.Clear();
    }

    public static void UnloadAssets<T>(T[] array)
    {
        foreach (var asset in array)
            UnloadAsset(asset);
    }

    public static void UnloadAssets<K, V>(Dictionary<K, V> dict) where K : notnull
    {
        foreach (var asset in dict.Values)
            UnloadAsset(asset);
    }

    /// <summary>Copies a file that came with the program to the player's folder, and reports the copy's path and whether it
    /// exists.</summary>
    public static void CopyStreaming2Persist(string src, string dest, bool isOverride, Action<string, bool>? onDone)
    {
        var (from, to) = (Folders.Readable(Path.Combine(Folders.Package, src)), Folders.Writable(dest));
        if (!isOverride && File.Exists(to))
            onDone?.Invoke(to, true);
        else
            CoroutineHelper.GetInstance().StartExec(Copy(from, to, onDone));
    }

    public static List<T> CopyList<T>(List<T> list) => [.. list];

    public static void DistinctAdd<T>(ref List<T> list, T element)
    {
        if (!list.Contains(element))
            list.Add(element);
    }

    public static void DistinctAddStr(ref List<string> list, string element) => DistinctAdd(ref list, element);

    public static void DistinctAdd<TKey, TValue>(ref Dictionary<TKey, TValue> dict, TKey key, TValue value) where TKey : notnull =>
        dict.TryAdd(key, value);

    /// <summary>Removes the first equal element.</summary>
    public static void DistinctRemove<T>(ref List<T> list, T element) => list.Remove(element);

    public static K? GetFromDict<T, K>(Dictionary<T, K> dict, T key) where T : notnull => dict.GetValueOrDefault(key);

    private static THandle Keep<THandle>(THandle handle, List<AssetHandle>? handles) where THandle : AssetHandle
    {
        if (handles == null || !handle.IsValid)
            return handle;
        lock (handles)
            handles.Add(handle);
        return handle;
    }

    /// <summary>The old file stays until the new one is complete.</summary>
    private static IEnumerator Copy(string from, string to, Action<string, bool>? onDone)
    {
        var places = $"\nsrc:{from}\ndest:{to}";
        var isCopied = false;
        try
        {
            var bytes = File.ReadAllBytes(from);
            if (bytes.Length == 0)
                VLDebug.LogError("Copy Failed! bytesLength=0" + places);
            else
            {
                SafeFile.Write(to, bytes);
                VLDebug.Log($"Copying! bytesLength={bytes.Length}{places}");
                isCopied = true;
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            VLDebug.LogError($"Copy Failed! req.error:{e.Message}{places}");
        }
        yield return null;
        onDone?.Invoke(to, isCopied);
    }
}
