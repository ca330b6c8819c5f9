namespace Vellaro.Match3.Managers;

/// Here: the templates that every screen needs. Each is absent until the start-up's first load has come to it.
public partial class ConfigResourceLoader : Singleton<ConfigResourceLoader>
{
    public SceneObject? LoadingPrefab;
    public SceneObject? TipPrefab;
    public SceneObject? TextTipPrefab;
}
