namespace Vellaro;

/// <summary>A plain object, created on first use.</summary>
public abstract class Singleton<T> where T : Singleton<T>, new()
{
    private static T? _instance;
    private static readonly Lock syslock = new();

    public static T Instance => CreateInstance();

    /// <summary>Null before the first use.</summary>
    public static T? GetInstance() => _instance;

    public static T CreateInstance()
    {
        if (_instance != null)
            return _instance;
        lock (syslock)
            return _instance ??= new T();
    }

    /// <summary>The next use creates a new one.</summary>
    public void ResetSingleton()
    {
        lock (syslock)
            _instance = null;
    }
}

/// <summary>A component found in a scene, or created on its own object that survives scene changes. Null once the program quits.</summary>
public abstract class OrrinSingleton<T> : Component where T : OrrinSingleton<T>
{
    private static T? _instance;

    public static T Instance
    {
        get
        {
            if (App.IsQuitting)
                return _instance = null!;
            if (_instance.Alive())
                return _instance;
            _instance = Scenes.FindObject<T>();
            if (_instance != null)
                return _instance;
            var o = new SceneObject(typeof(T).Name);
            o.KeepAcrossScenes();
            return _instance = o.AddComponent<T>();
        }
    }

    /// <summary>For `OnCreated`: the first instance survives scene changes; a later one is destroyed and gets false.</summary>
    protected bool StayIfFirst()
    {
        if (Instance is { } first && first != this)
        {
            EngineObject.Destroy(Object);
            return false;
        }
        Object.KeepAcrossScenes();
        return true;
    }

    public virtual void Destroy()
    {
        var instance = _instance;
        _instance = null;
        if (instance.Alive())
            EngineObject.Destroy(instance.Object);
    }
}

/// <summary>A component that lives as long as its scene. While scenes overlap, the newest instance counts.</summary>
public abstract class SceneSingleton<T> : Component where T : SceneSingleton<T>
{
    private static T? _instance;

    public static T? Instance => App.IsQuitting ? null : _instance.OrNone();

    protected override void OnCreated() => _instance = (T)this;

    protected override void OnDestroyed()
    {
        if (_instance == this)
            _instance = null;
    }

    public void Destroy()
    {
        if (_instance == this)
            _instance = null;
        EngineObject.Destroy(Object);
    }
}

/// <summary>A component on an object that survives scene changes; a second one removes itself.</summary>
public abstract class MonoSingleton<T> : Component where T : MonoSingleton<T>
{
    private static T? _instance;

    public static T Instance
    {
        get
        {
            if (App.IsQuitting)
                return _instance = null!;
            return _instance.OrNone() ?? Scenes.FindObject<T>() ?? new SceneObject(typeof(T).Name).AddComponent<T>();
        }
    }

    protected override void OnCreated()
    {
        if (_instance.Alive())
        {
            EngineObject.Destroy(Object);
            return;
        }
        _instance = (T)this;
        Object.KeepAcrossScenes();
    }
}
