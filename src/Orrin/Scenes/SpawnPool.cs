using System.Numerics;

namespace Orrin;

/// <summary>Hands out copies of templates and takes them back for reuse. Pools are identified by name.</summary>
public sealed class SpawnPool
{
    private static readonly Dictionary<string, SpawnPool> Named = [];

    private readonly Dictionary<SceneObject, Stack<SceneObject>> _free = [];
    private readonly Dictionary<Transform, SceneObject> _spawned = [];
    private readonly SceneObject _shelf;

    private SpawnPool(string name) => _shelf = new SceneObject(name, active: false);

    public static SpawnPool Create(string name)
    {
        if (Named.Remove(name, out var old))
            old.Clear();
        return Named[name] = new SpawnPool(name);
    }

    public static void DestroyAll()
    {
        foreach (var pool in Named.Values)
            pool.Clear();
        Named.Clear();
    }

    public SceneObject Spawn(SceneObject template, Vector3 position, Vector3 euler, Transform? parent)
    {
        var free = _free.GetValueOrDefault(template);
        SceneObject? instance = null;
        while (free is { Count: > 0 } && !instance.Alive())
            instance = free.Pop();
        if (instance.Alive())
        {
            instance.Transform.SetParent(parent, false);
            instance.Transform.Position = position;
            instance.Transform.Euler = euler;
            instance.SetActive(true);
        }
        else
            instance = Templates.Instantiate(template, position, euler, parent);
        _spawned[instance.Transform] = template;
        return instance;
    }

    public bool IsSpawned(Transform? instance) => instance != null && _spawned.ContainsKey(instance);

    /// <summary>Ignores objects that the pool did not hand out or already has back.</summary>
    public bool Despawn(Transform? instance)
    {
        if (instance == null || !_spawned.Remove(instance, out var template) || !instance.Alive())
            return false;
        instance.Object.SetActive(false);
        instance.SetParent(_shelf.Transform, false);
        if (!_free.TryGetValue(template, out var free))
            _free[template] = free = [];
        free.Push(instance.Object);
        return true;
    }

    private void Clear()
    {
        foreach (var instance in _spawned.Keys)
            EngineObject.Destroy(instance.OrNone()?.Object);
        _spawned.Clear();
        _free.Clear();
        EngineObject.Destroy(_shelf);
    }
}
