namespace Vellaro;

/// A plain object, made when it is first asked for.
public abstract class Singleton<T> where T : Singleton<T>, new()
{
    private static T? _instance;
    private static readonly Lock syslock = new();

    public static T Instance => CreateInstance();

    /// None before the first use.
    public static T? GetInstance() => _instance;

    public static T CreateInstance()
    {
        if (_instance != null)
            return _instance;
        lock (syslock)
            return _instance ??= new T();
    }

    /// The next use makes a fresh one.
    public void ResetSingleton()
    {
        lock (syslock)
            _instance = null;
    }
}

/// A component found in a scene, or made on an object of its own that survives changes of scene. None once the program ends.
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

    /// For `OnCreated`: the first of its kind stays through changes of scene, a later one goes and gets false.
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

/// A component that comes with its scene and goes with it. While scenes overlap, the newest is the one.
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

/// A component on an object that survives changes of scene; a second one takes itself away.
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
