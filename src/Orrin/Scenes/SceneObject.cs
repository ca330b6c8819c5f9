namespace Orrin;

/// <summary>An object in a scene: a name, a position (`Transform`), an on-off switch, and components for its looks and behaviour.</summary>
public sealed class SceneObject : EngineObject
{
    private readonly List<Component> _components = [];
    private bool _activeSelf;

    /// <summary>A new object is active at once; pass `active: false` to set it up first.</summary>
    public SceneObject(string name, Transform? parent = null, bool ui = false, bool active = true, Scene? scene = null)
    {
        Name = name;
        Transform = ui ? new UIRect(this) : new Transform(this);
        if (parent != null)
            Transform.SetParent(parent, false);
        else
            (scene ?? Scenes.Active).Add(this);
        if (active)
            SetActive(true);
    }

    public override string Name { get; set; }
    public Transform Transform { get; }

    /// <summary>The transform as an interface rectangle; null for objects in the world.</summary>
    public UIRect? Rect => Transform as UIRect;

    /// <summary>Only root objects belong to a scene directly.</summary>
    internal Scene? RootOf { get; set; }
    public Scene? Scene => Transform.Root.Object.RootOf;

    /// <summary>Whether it was made from a template or another object, whatever its name is now.</summary>
    public bool IsCopy { get; internal set; }

    public int Layer { get; set; }
    public IReadOnlyList<Component> Components => _components;

    /// <summary>The object's own switch, regardless of its parents.</summary>
    public bool ActiveSelf => _activeSelf;
    public bool ActiveInHierarchy { get; private set; }

    public void SetActive(bool active)
    {
        if (!Exists || _activeSelf == active)
            return;
        _activeSelf = active;
        RefreshActive();
    }

    public void SetLayer(int layer, bool withChildren = true)
    {
        Layer = layer;
        if (withChildren)
            foreach (var child in Transform.Children)
                child.Object.SetLayer(layer);
    }

    /// <summary>If the object is active, created and enabled run before this returns.</summary>
    public T AddComponent<T>() where T : Component => (T)AddComponent(typeof(T));

    public Component AddComponent(Type type) => AddComponent((Component)Activator.CreateInstance(type)!);

    internal Component AddComponent(Component component)
    {
        component.Attach(this);
        _components.Add(component);
        if (ActiveInHierarchy)
            Lifecycle.Activate(component);
        return component;
    }

    internal void Remove(Component component) => _components.Remove(component);

    public T? GetComponent<T>() where T : class
    {
        foreach (var component in _components)
            if (component is T found)
                return found;
        return null;
    }

    public Component? GetComponent(Type type) => _components.Find(type.IsInstanceOfType);

    public T GetOrAddComponent<T>() where T : Component => GetComponent<T>() ?? AddComponent<T>();

    /// <summary>Searches this object and everything below it, in hierarchy order.</summary>
    public T? GetComponentInChildren<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !ActiveInHierarchy)
            return null;
        if (GetComponent<T>() is { } own)
            return own;
        for (var i = 0; i < Transform.ChildCount; i++)
            if (Transform.GetChild(i).Object.GetComponentInChildren<T>(includeInactive) is { } found)
                return found;
        return null;
    }

    public List<T> GetComponentsInChildren<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        Collect(found, includeInactive);
        return found;
    }

    private void Collect<T>(List<T> found, bool includeInactive) where T : class
    {
        if (!includeInactive && !ActiveInHierarchy)
            return;
        foreach (var component in _components)
            if (component is T one)
                found.Add(one);
        for (var i = 0; i < Transform.ChildCount; i++)
            Transform.GetChild(i).Object.Collect(found, includeInactive);
    }

    /// <summary>Searches this object, then its parents, nearest first.</summary>
    public T? GetComponentInParent<T>() where T : class
    {
        for (var at = Transform; at != null; at = at.Parent)
            if (at.Object.GetComponent<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>Finds an object below this one by a path such as "bg/btn_1", even if it is inactive.</summary>
    public SceneObject? Find(string path) => Transform.Find(path)?.Object;

    /// <summary>Keeps the object when its scene is unloaded. Only root objects can be kept, so a child leaves its parent.</summary>
    public void KeepAcrossScenes()
    {
        Transform.SetParent(null, true);
        Scenes.Kept.Add(this);
    }

    internal void RefreshActive()
    {
        var active = Exists && _activeSelf && (Transform.Parent?.Object.ActiveInHierarchy ?? RootOf is not { IsAsleep: true });
        if (active == ActiveInHierarchy)
            return;
        ActiveInHierarchy = active;
        if (!active)
            Routines.EndInactive(this);
        foreach (var component in _components.ToArray())
        {
            if (ActiveInHierarchy != active)
                return;
            if (active)
                Lifecycle.Activate(component);
            else
            {
                Lifecycle.Deactivate(component);
                Routines.EndInactive(component);
            }
        }
        foreach (var child in Transform.Children.ToArray())
            if (child.Parent == Transform)
                child.Object.RefreshActive();
    }
}
