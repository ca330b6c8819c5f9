namespace Orrin;

/// <summary>A set of root objects that are loaded and unloaded together.</summary>
public sealed class Scene(string name)
{
    private readonly List<SceneObject> _roots = [];

    public string Name { get; } = name;
    public IReadOnlyList<SceneObject> Roots => _roots;
    public bool IsLoaded { get; internal set; } = true;

    /// <summary>Nothing in a sleeping scene is active, whatever its objects' own switches say.</summary>
    public bool IsAsleep { get; internal set; }

    internal void Wake()
    {
        IsAsleep = false;
        foreach (var root in _roots.ToArray())
            root.RefreshActive();
    }

    internal void Add(SceneObject o)
    {
        o.RootOf?._roots.Remove(o);
        o.RootOf = this;
        _roots.Add(o);
    }

    internal void Remove(SceneObject o)
    {
        _roots.Remove(o);
        o.RootOf = null;
    }
}

/// <summary>The loaded scenes. New root objects join the active one.</summary>
public static class Scenes
{
    private static readonly List<Scene> Loaded = [];

    /// <summary>Holds the objects that survive scene changes.</summary>
    public static Scene Kept { get; } = new("");
    public static Scene Active { get; private set; } = Create("Start");
    public static IReadOnlyList<Scene> All => Loaded;

    public static event Action<Scene>? ActiveChanged;

    public static Scene Create(string name)
    {
        var scene = new Scene(name);
        Loaded.Add(scene);
        return scene;
    }

    internal static void Add(Scene scene) => Loaded.Add(scene);

    public static void SetActive(Scene scene)
    {
        if (Active == scene)
            return;
        Active = scene;
        Guard.Run(ActiveChanged, scene);
    }

    /// <summary>Destroys all objects of the scene immediately.</summary>
    public static void Unload(Scene scene)
    {
        if (!scene.IsLoaded || scene == Kept)
            return;
        scene.IsLoaded = false;
        Loaded.Remove(scene);
        foreach (var root in scene.Roots.ToArray())
            EngineObject.DestroyNow(root);
        if (Active == scene)
            SetActive(Loaded.Count > 0 ? Loaded[^1] : Create("Empty"));
    }

    /// <summary>The objects that survive scene changes go last, the newest of them first: they may need what was there before
    /// them.</summary>
    internal static void DestroyAll()
    {
        foreach (var root in Loaded.SelectMany(scene => scene.Roots).Concat(Kept.Roots.Reverse()).ToArray())
            EngineObject.DestroyNow(root);
    }

    /// <summary>The first component of the type on an active object of any loaded scene.</summary>
    public static T? FindObject<T>() where T : class
    {
        foreach (var root in Roots())
            if (root.GetComponentInChildren<T>() is { } found)
                return found;
        return null;
    }

    public static SceneObject? FindByName(string name)
    {
        foreach (var root in Roots())
            if (Find(root, name) is { } found)
                return found;
        return null;
    }

    private static IEnumerable<SceneObject> Roots() =>
        Loaded.Append(Kept).SelectMany(s => s.Roots.ToArray());

    private static SceneObject? Find(SceneObject at, string name)
    {
        if (!at.ActiveInHierarchy)
            return null;
        if (at.Name == name)
            return at;
        foreach (var child in at.Transform.Children)
            if (Find(child.Object, name) is { } found)
                return found;
        return null;
    }
}
