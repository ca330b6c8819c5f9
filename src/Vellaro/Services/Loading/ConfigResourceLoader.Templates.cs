/*
 * Loads single templates in two ways. The asynchronous loaders all end in IELoadTemplate, which
 * waits, calls back and then releases the handle; IELoadPrefab adds a fallback address and stores
 * the template in a field. The synchronous getters return at once, either from a dictionary
 * through Cached or as a new object through Make. The dictionaries are also filled by the lobby's
 * load steps and emptied when the lobby is unloaded.
 */
using System.Collections;

namespace Vellaro.Match3.Managers;

/// <summary>Individually loaded templates: service screens, figures, windows and books.</summary>
public partial class ConfigResourceLoader
{
    public SceneObject? ServerdownPrefab;
    public SceneObject? RecoveryPrefab;
    public SceneObject? UpgradePrefab;
    public SceneObject? NotificationViewPrefab;
    public SceneObject? NotificationItemPrefab;
    /// <summary>
    /// A live object in the scene, not a template as in the fields above; IELoadRole destroys it
    /// before it loads the next.
    /// </summary>
    public SceneObject? GuideRole;
    public Dictionary<string, SceneObject> StickerBooksDict = [];
    public Dictionary<string, SceneObject> HomeUIPrefabDict = [];

    public void LoadServerEditorPrefab(Action<SceneObject?>? onComplete) => Start(IELoadTemplate(OwnOr("TestManualServer", "DebugTools/TestServerEditView.prefab"), onComplete));
    public void LoadServerDownResource(Action<SceneObject?>? onComplete) => Start(IELoadServerDownResource(onComplete));
    public void LoadRecoveryResource(Action<SceneObject?>? onComplete) => Start(IELoadRecoveryResource(onComplete));
    public void LoadUpgradeResource(Action<SceneObject?>? onComplete) => Start(IELoadUpgradeResource(onComplete));
    public void LoadNotificationResource(Action<SceneObject?>? onComplete) => Start(IELoadNotificationResource(onComplete));
    public void LoadNotificationItemResource(Action<SceneObject?>? onComplete) => Start(IELoadNotificationItemResource(onComplete));
    public void LoadTutorial(Action<SceneObject?>? onComplete) => Start(IELoadTutorial(onComplete));

    public IEnumerator IELoadServerDownResource(Action<SceneObject?>? onComplete) => IELoadPrefab("ServerDownView", t => ServerdownPrefab = t, onComplete);
    public IEnumerator IELoadRecoveryResource(Action<SceneObject?>? onComplete) => IELoadPrefab("RecoveryView", t => RecoveryPrefab = t, onComplete);
    public IEnumerator IELoadUpgradeResource(Action<SceneObject?>? onComplete) => IELoadPrefab("UpgradeView", t => UpgradePrefab = t, onComplete, "UIVersionView");
    public IEnumerator IELoadNotificationResource(Action<SceneObject?>? onComplete) => IELoadPrefab("NotificationView", t => NotificationViewPrefab = t, onComplete);
    public IEnumerator IELoadNotificationItemResource(Action<SceneObject?>? onComplete) => IELoadPrefab("NotificationItem", t => NotificationItemPrefab = t, onComplete);
    /// <summary>
    /// Nothing is kept in a field here; the template reaches only the callback.
    /// </summary>
    public IEnumerator IELoadTutorial(Action<SceneObject?>? onComplete) => IELoadPrefab("TutorialPresenter", null, onComplete, "GuideLayer");

    /// <summary>The new object is still hidden.</summary>
    public void LoadHomeBack(string homebackName, Transform parent, Action<SceneObject>? onComplete) =>
        Start(IELoadHomeBack(homebackName, parent, onComplete));

    public IEnumerator IELoadHomeBack(string homebackName, Transform parent, Action<SceneObject>? onComplete) =>
        IELoadTemplate(FigureAddress(homebackName), template =>
        {
            // No callback comes if the figure doesn't exist, whereas IELoadRole reports null in
            // that case.
            if (template != null)
                onComplete?.Invoke(MakeHidden(template, parent));
        });

    /// <summary>There is only one guide at a time.</summary>
    public void LoadRole(string homebackName, Transform parent, Action<SceneObject?>? onComplete) =>
        Start(IELoadRole(homebackName, parent, onComplete));

    public IEnumerator IELoadRole(string homebackName, Transform parent, Action<SceneObject?>? onComplete)
    {
        // The old guide goes before the new one loads. With the field cleared as well, a missing
        // figure leaves no guide, and the callback gets null.
        EngineObject.DestroyNow(GuideRole);
        GuideRole = null;
        VLDebug.Log($"role guide id :{homebackName}");
        yield return IELoadTemplate(FigureAddress(homebackName), template =>
        {
            if (template != null)
                GuideRole = MakeHidden(template, parent);
            onComplete?.Invoke(GuideRole);
        });
    }

    /// <summary>Returns the template itself, not a copy.</summary>
    public void LoadSelectCardRole(string homebackName, Action<SceneObject?>? onComplete) => Start(IELoadSelectCardRole(homebackName, onComplete));

    public IEnumerator IELoadSelectCardRole(string homebackName, Action<SceneObject?>? onComplete) =>
        IELoadTemplate(FigureAddress(homebackName), onComplete);

    /// <summary>
    /// The key is the window's name, the same that LoadPageResUI uses, so windows loaded up front
    /// are found without another load.
    /// </summary>
    public SceneObject? GetHomeUIPrefab(string prefabName) => Cached(HomeUIPrefabDict, prefabName, $"{prefabName}.prefab");

    /// <summary>All books share a template, unless one has its own.</summary>
    public SceneObject? GetStickerBook(string bookName) =>
        Cached(StickerBooksDict, bookName, OwnOr($"StickerBooks/{bookName}.prefab", "OpenBookView.prefab"));

    /// <summary>
    /// Null until LoadPageResBoxSpines has finished, and again after the lobby is unloaded.
    /// </summary>
    public SceneObject? GetBoxSpine() => BoxSpine;

    public UIExpressionSpine? GetExpressionSpine(int expressionId, Transform transform) =>
        Make<UIExpressionSpine>($"Expressions/Prefab_{expressionId}.prefab", transform);

    public UICoinsBoxSpine? GetCoinsBoxSpine(Transform transform) => Make<UICoinsBoxSpine>("BoxSpines/BoxSpine_Coins.prefab", transform);

    private static string OwnOr(string address, string other) => Assets.Exists(address) ? address : other;
    private static string FigureAddress(string name) => $"HomeBackPrefabs/{name}.prefab";

    /// <summary>
    /// Switched off right after it is made; the receiver has to activate it when it is to be seen.
    /// </summary>
    private static SceneObject MakeHidden(SceneObject template, Transform parent)
    {
        var made = Templates.Instantiate(template, parent);
        made.SetActive(false);
        return made;
    }

    /// <summary>
    /// Makes a new object on each call and keeps no reference, so the caller owns it. Null if there
    /// is no such template.
    /// </summary>
    private static T? Make<T>(string address, Transform parent) where T : Component =>
        Assets.Load<SceneObject>(address) is { } template ? Templates.Instantiate(template, parent).GetComponent<T>() : null;

    /// <summary>
    /// The lock covers only the dictionary, not the load, so two threads may load the same
    /// template, and the later one is stored. An entry whose object has been destroyed is loaded
    /// again. A failed load isn't stored, so the next call tries anew.
    /// </summary>
    private static SceneObject? Cached(Dictionary<string, SceneObject> templates, string name, string address)
    {
        lock (templates)
            if (templates.TryGetValue(name, out var known) && known.Alive())
                return known;
        if (Assets.Load<SceneObject>(address) is not { } template)
            return null;
        lock (templates)
            return templates[name] = template;
    }

    /// <summary>Some of these screens are windows of the lobby, which may have another name there.</summary>
    private static IEnumerator IELoadPrefab(string name, Action<SceneObject?>? keep, Action<SceneObject?>? onComplete, string? window = null) =>
        IELoadTemplate(OwnOr($"Prefabs/{name}.prefab", $"{window ?? name}.prefab"), template =>
        {
            // Stored before the callback, so the callback can already read the field. A failed
            // load stores null over an earlier template.
            keep?.Invoke(template);
            onComplete?.Invoke(template);
        });

    private static IEnumerator IELoadTemplate(string address, Action<SceneObject?>? onComplete)
    {
        var load = Assets.LoadAsync<SceneObject>(address);
        yield return load;
        // The callback runs while the handle is still held, so copies are made from a loaded
        // template. It gets null if the load failed.
        onComplete?.Invoke(load.Result);
        load.Release();
    }
}
