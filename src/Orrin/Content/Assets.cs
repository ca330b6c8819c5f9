namespace Orrin;

/// Everything that is loaded while the program runs, by address ("BattleItems2/Item1.prefab") or by label ("BT_Items").
/// Loads started together finish in the order of their start; what is loaded twice is there once.
public static class Assets
{
    private const double MillisecondsPerStep = 4;
    private static readonly Queue<AssetHandle> Loading = new();
    private static bool _isListening;

    /// The present content; empty until `Open`.
    public static ContentCatalog Catalog { get; private set; } = ContentCatalog.Empty;

    /// Spreads loads over several steps, so that pictures keep moving. Off, a load ends with the next step.
    public static bool SpreadsLoads { get; set; }

    /// Addresses whose content changed while the program runs.
    public static event Action<IReadOnlyList<string>>? Changed;

    /// Uses the packed content of a folder. With `watch`, what is packed anew shows within a second.
    [Lua.HiddenFromScripts]
    public static void Open(string folder, bool watch = false)
    {
        Use(ContentCatalog.Load(Path.Combine(folder, ContentCatalog.FileName)), folder);
        ContentWatch.Folder = watch ? folder : null;
    }

    /// Uses a catalog whose bundles lie in the first of the folders that has them.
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

    /// The assets of a label, or the one of an address, in a stable order.
    public static IReadOnlyList<AssetEntry> Locate(string key) =>
        Catalog.Find(key) is { } entry ? [entry] : Catalog.WithLabel(key);

    public static AssetHandle<T> LoadAsync<T>(string address) where T : class => Start(new SingleLoad<T>(address));

    /// All assets of the labels and addresses given, each once.
    public static AssetHandle<List<T>> LoadAllAsync<T>(params IEnumerable<string> keys) where T : class =>
        Start(new ListLoad<T>([.. keys.SelectMany(Locate).Select(e => e.Address).Distinct()]));

    /// Loads before it returns; none, with a line in the log, when that fails. The asset lives as long as somebody holds it.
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

    /// The scene sleeps until it is activated; a single one then takes the place of all others.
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
