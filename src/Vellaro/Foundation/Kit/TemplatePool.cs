namespace TansyGames.ZoGameSDK;

/// <summary>Copies of templates by key, reused in the order they were returned. It has no limit and destroys nothing.</summary>
public class ObjectPool
{
    private readonly Dictionary<string, SceneObject?> m_GoMemoryDict = [];
    private readonly Dictionary<string, List<SceneObject>> m_ObjectPoolDict = [];

    public void PreLoadToMemory(string key, string path)
    {
        if (!m_GoMemoryDict.ContainsKey(key))
            m_GoMemoryDict[key] = Assets.Load<SceneObject>(path);
    }

    public SceneObject Get(string key, string path)
    {
        if (Idle(key) is [var first, ..] idle)
        {
            idle.RemoveAt(0);
            first.SetActive(true);
            return first;
        }
        PreLoadToMemory(key, path);
        return Templates.Instantiate(m_GoMemoryDict[key] ?? throw new InvalidOperationException($"{path} gave no template for {key}"));
    }

    public void Return(string key, SceneObject? go)
    {
        if (!go.Alive())
            return;
        go.SetActive(false);
        if (!Idle(key).Contains(go))
            Idle(key).Add(go);
    }

    private List<SceneObject> Idle(string key)
    {
        if (!m_ObjectPoolDict.TryGetValue(key, out var idle))
            m_ObjectPoolDict[key] = idle = [];
        idle.RemoveAll(go => !go.Alive());
        return idle;
    }
}
