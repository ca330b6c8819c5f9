using System.Collections;

namespace Vellaro.Match3.Managers;

/// What the program needs before its first screen, and what the lobby needs while it is open.
public partial class ConfigResourceLoader
{
    private readonly List<AssetHandle> _pageLoads = [];
    private bool _isInit;

    public List<SpriteAtlas>? CommonAtlas;
    public SceneObject? GameInitPrefab;
    public Sprite? LogoSprite;
    public SceneObject? LoadingPrefab;
    public SceneObject? TipPrefab;
    public SceneObject? TextTipPrefab;
    public SpriteAtlas? LocPageAtlas;
    public SceneObject? BoxSpine;
    public List<SpriteAtlas>? PageAtlases;
    public Dictionary<string, SceneObject> StickerBooksDict = [];
    public Dictionary<string, SceneObject> HomeUIPrefabDict = [];
    public List<AssetHandle> PageHandles = [];
    public SceneObject? GuideRole;

    public bool IsPageInit { get; private set; }
    public bool IsPageReleasing { get; private set; }

    public void LoadInitResource(Action<SceneObject?>? onComplete) => Start(IELoadInitResource(onComplete));

    public IEnumerator IELoadInitResource(Action<SceneObject?>? onComplete)
    {
        yield return Take(Assets.LoadAllAsync<SpriteAtlas>("INIT_Atlas"), atlases => CommonAtlas = atlases);
        yield return Take(Assets.LoadAsync<Sprite>("Empty"), sprite => EmptySprite = sprite);
        yield return Take(Assets.LoadAsync<SceneObject>("Prefabs/GameInitPresenter.prefab"), template => GameInitPrefab = template);
        onComplete?.Invoke(GameInitPrefab);
    }

    public void LoadLogo(Action<Sprite?, AssetHandle>? onComplete) => Start(IELoadSprite([$"Logo_Localization/Logo-{Locales.Selected}.png"], (logo, handle) =>
    {
        LogoSprite = logo;
        onComplete?.Invoke(logo, handle);
    }));

    /// The designers' tables and the pictures that every screen uses; once.
    public void LoadResource(Action? onComplete)
    {
        if (_isInit)
        {
            onComplete?.Invoke();
            return;
        }
        _isInit = true;
        LoadTogether(onComplete, LoadConfigs(),
            Take(Assets.LoadAllAsync<SpriteAtlas>("DE_Atlas"), atlases => atlases.ForEach(a => DefaultAtlas[a.Name] = a)),
            Take(Assets.LoadAllAsync<Sprite>("DE_Grades"), sprites => sprites.ForEach(s => GradeSprites[s.Name] = s)),
            Take(Assets.LoadAsync<SceneObject>("Prefabs/LoadingView.prefab"), template => LoadingPrefab = template),
            Take(Assets.LoadAsync<SceneObject>("Prefabs/TipView.prefab"), template => TipPrefab = template),
            Take(Assets.LoadAsync<SceneObject>("Prefabs/UITextTips.prefab"), template => TextTipPrefab = template));
    }

    public void LoadPageResource(Action? onComplete)
    {
        if (IsPageInit)
        {
            onComplete?.Invoke();
            return;
        }
        IsPageInit = true;
        var sounds = Assets.LoadAllAsync<AudioClip>("CFG_Audios");
        _pageLoads.Add(sounds);
        LoadTogether(onComplete,
            Take(sounds, clips =>
            {
                AudioManager.Instance.ClearHallAudioClips();
                AudioManager.Instance.SetHallAudioClips([.. clips]);
            }, false),
            Take(Assets.LoadAsync<SpriteAtlas>("Page_Atlas-en"), atlas => LocPageAtlas = atlas),
            Take(Assets.LoadAllAsync<Sprite>("CFG_CardSelectImages"), sprites => sprites.ForEach(s => CardSelectSprites.TryAdd(s.Name, s))),
            Take(Assets.LoadAsync<SceneObject>("CFG_BoxSpines"), template => BoxSpine = template),
            Take(Assets.LoadAllAsync<SpriteAtlas>("CFG_Atlas"), atlases => PageAtlases = atlases));
    }

    public void ReleasePageResource()
    {
        IsPageReleasing = true;
        foreach (var handle in _pageLoads.Concat(PageHandles))
            handle.Release();
        _pageLoads.Clear();
        PageHandles.Clear();
        AudioManager.Instance.ClearHallAudioClips();
        CardSelectSprites.Clear();
        ConfigSprites.Clear();
        LocPageSprites.Clear();
        StickerBooksDict.Clear();
        HomeUIPrefabDict.Clear();
        (LocPageAtlas, BoxSpine, PageAtlases) = (null, null, null);
        (IsPageInit, IsPageReleasing) = (false, false);
    }

    public void UnloadMainPageResource() => ReleasePageResource();

    /// A single screen's template.
    public void LoadPrefab(string prefabName, Action<SceneObject?>? onComplete) => Start(IELoadPrefab($"Prefabs/{prefabName}.prefab", onComplete));

    public void LoadServerDownResource(Action<SceneObject?>? onComplete) => LoadPrefab("ServerDownView", onComplete);
    public void LoadRecoveryResource(Action<SceneObject?>? onComplete) => LoadPrefab("RecoveryView", onComplete);
    public void LoadUpgradeResource(Action<SceneObject?>? onComplete) => LoadPrefab("UpgradeView", onComplete);
    public void LoadNotificationResource(Action<SceneObject?>? onComplete) => LoadPrefab("NotificationView", onComplete);
    public void LoadNotificationItemResource(Action<SceneObject?>? onComplete) => LoadPrefab("NotificationItem", onComplete);
    public void LoadTutorial(Action<SceneObject?>? onComplete) => LoadPrefab("TutorialPresenter", onComplete);

    /// Still hidden.
    public void LoadHomeBack(string homebackName, Transform parent, Action<SceneObject>? onComplete) =>
        Start(IELoadPrefab($"HomeBackPrefabs/{homebackName}.prefab", template =>
        {
            if (template == null)
                return;
            var back = Templates.Instantiate(template, parent);
            back.SetActive(false);
            onComplete?.Invoke(back);
        }));

    /// There is one guide at a time.
    public void LoadRole(string homebackName, Transform parent, Action<SceneObject?>? onComplete)
    {
        EngineObject.DestroyNow(GuideRole);
        GuideRole = null;
        Start(IELoadPrefab($"HomeBackPrefabs/{homebackName}.prefab", template =>
        {
            if (template != null)
            {
                GuideRole = Templates.Instantiate(template, parent);
                GuideRole.SetActive(false);
            }
            onComplete?.Invoke(GuideRole);
        }));
    }

    public void LoadSelectCardRole(string homebackName, Action<SceneObject?>? onComplete) =>
        Start(IELoadPrefab($"HomeBackPrefabs/{homebackName}.prefab", onComplete));

    public SceneObject? GetHomeUIPrefab(string prefabName) => Cached(HomeUIPrefabDict, prefabName, $"HomeUI/{prefabName}.prefab");
    public SceneObject? GetStickerBook(string bookName) => Cached(StickerBooksDict, bookName, $"StickerBooks/{bookName}.prefab");

    public UIExpressionSpine? GetExpressionSpine(int expressionId, Transform transform) =>
        Make<UIExpressionSpine>($"Expressions/Prefab_{expressionId}.prefab", transform);

    private static T? Make<T>(string address, Transform parent) where T : Component =>
        Assets.Load<SceneObject>(address) is { } template ? Templates.Instantiate(template, parent).GetComponent<T>() : null;

    private static SceneObject? Cached(Dictionary<string, SceneObject> templates, string name, string address)
    {
        if (templates.TryGetValue(name, out var known) && known.Alive())
            return known;
        if (!Assets.Exists(address) || Assets.Load<SceneObject>(address) is not { } template)
        {
            VLDebug.LogError($"There is no template {address}");
            return null;
        }
        return templates[name] = template;
    }

    private static IEnumerator IELoadPrefab(string address, Action<SceneObject?>? onComplete)
    {
        var load = Assets.LoadAsync<SceneObject>(address);
        yield return load;
        onComplete?.Invoke(load.Result);
        load.Release();
    }

    private static IEnumerator Take<T>(AssetHandle<T> load, Action<T> take, bool releases = true) where T : class
    {
        yield return load;
        if (load.Result is { } result)
            take(result);
        if (releases)
            load.Release();
    }

    /// Side by side. A step that fails is told in the log and does not hold up the rest.
    private static void LoadTogether(Action? onComplete, params IEnumerator[] steps)
    {
        var host = CoroutineHelper.GetInstance();
        var task = host.CreateCoroutineTask(onComplete);
        foreach (var step in steps)
            host.AddTaskStep(task, id => Report(step, id));

        IEnumerator Report(IEnumerator step, int id)
        {
            yield return null;
            while (true)
            {
                try
                {
                    if (!step.MoveNext())
                        break;
                }
                catch (Exception e)
                {
                    VLDebug.LogError($"A part of the lobby did not load: {e}");
                    break;
                }
                yield return step.Current;
            }
            host.FinishTaskStep(id);
        }
    }

    private IEnumerator LoadConfigs()
    {
        foreach (var group in ConfigGroups())
        {
            group();
            yield return null;
        }
    }
}
