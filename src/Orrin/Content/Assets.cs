namespace Orrin;

/// <summary>Loads content at run time, by address ("BattleItems2/Item1.prefab") or by label ("BT_Items").
/// Loads finish in the order in which they were started; an asset that is loaded twice exists only once.</summary>
public static class Assets
{
    private const double MillisecondsPerStep = 4;
    private static readonly Queue<AssetHandle> Loading = new();
    private static bool _isListening;

    /// <summary>The current content; empty until `Open`.</summary>
    public static ContentCatalog Catalog { get; private set; } = ContentCatalog.Empty;

    /// <summary>Spreads loads over several steps to keep the frame rate smooth. When off, a load finishes in the next step.</summary>
    public static bool SpreadsLoads { get; set; }

    /// <summary>Raised with the addresses whose content changed while the program runs.</summary>
    public static event Action<IReadOnlyList<string>>? Changed;

    /// <summary>Uses the packed content of a folder. With `watch`, repacked content shows up within a second.</summary>
    [Lua.HiddenFromScripts]
    public static void Open(string folder, bool watch = false)
    {
        Folders.Content = folder;
        Use(ContentCatalog.Load(Path.Combine(folder, ContentCatalog.FileName)), folder);
        ContentWatch.Folder = watch ? folder : null;
    }

    /// <summary>Uses a catalog. Each bundle is read from the first of the folders that contains it.</summary>
    [Lua.HiddenFromScripts]
    public static void Use(ContentCatalog catalog, params IReadOnlyList<string> bundleFolders)
    {
        Listen();
        var changed = Catalog.ChangesTo(catalog);
        Catalog = catalog;
        Bundles.Use(bundleFolders);
        AssetCache.Refresh(changed);
        if (changed.Count > 0)
            Guard.Run(Changed, changed);
    }

    public static bool Exists(string address) => Catalog.Find(address) != null;

    /// <summary>The assets with a label, or the one at an address, in a stable order.</summary>
    public static IReadOnlyList<AssetEntry> Locate(string key) =>
        Catalog.Find(key) is { } entry ? [entry] : Catalog.WithLabel(key);

    public static AssetHandle<T> LoadAsync<T>(string address) where T : class => Start(new SingleLoad<T>(address));

    /// <summary>Loads all assets with the given labels and addresses, each once.</summary>
    public static AssetHandle<List<T>> LoadAllAsync<T>(params IEnumerable<string> keys) where T : class =>
        Start(new ListLoad<T>([.. keys.SelectMany(Locate).Select(e => e.Address).Distinct()]));

    /// <summary>Loads synchronously; on failure it logs the error and returns null. The asset lives as long as it is referenced.</summary>
    public static T? Load<T>(string address) where T : class => (T?)Load(address, typeof(T));

    public static object? Load(string address, Type type)
    {
        try
        {
            return AssetCache.Get(address, type, null);
        }
        catch (Exception e)
        {
            Log.Error($"cannot load {address}: {e.Message}");
            return null;
        }
    }

    /// <summary>The scene sleeps until it is activated; unless it is additive, it then replaces all others.</summary>
    public static SceneHandle LoadSceneAsync(string address, bool additive = false, bool activates = true) =>
        Start(new SceneHandle(address, additive, activates));

    internal static void Listen()
    {
        if (_isListening)
            return;
        _isListening = true;
        GameLoop.ReadInput += Update;
    }

    private static THandle Start<THandle>(THandle handle) where THandle : AssetHandle
    {
        Listen();
        Loading.Enqueue(handle);
        return handle;
    }

    private static void Update()
    {
        ContentWatch.Update();
        var started = Time.Provider.GetTimestamp();
        for (var count = Loading.Count; count > 0 && Loading.TryPeek(out var handle);)
        {
            if (handle is { IsValid: true, IsDone: false })
                handle.LoadNext();
            if (!handle.IsValid || handle.IsDone)
            {
                Loading.Dequeue();
                count--;
            }
            if (SpreadsLoads && Time.Provider.GetElapsedTime(started).TotalMilliseconds > MillisecondsPerStep)
                return;
        }
    }
}
