/*
 * Loads in three stages: IELoadInitResource for the first screen, LoadResource for tables and
 * common pictures, and LoadPageResource for the lobby. The last two hand their steps to
 * LoadTogether, which adds them to one coroutine task; each step runs through Step, which catches
 * errors and reports the end. UnloadMainPageResource undoes the lobby stage and leaves the tables
 * and common pictures in place. The flags _isInit and IsPageInit keep a stage from being started
 * twice.
 */
using System.Collections;

namespace Vellaro.Match3.Managers;

/// <summary>What the program needs before its first screen, and what the lobby needs while it is open.</summary>
public partial class ConfigResourceLoader
{
    /// <summary>
    /// Handles that must outlive their load step. UnloadMainPageResource releases them together
    /// with PageHandles.
    /// </summary>
    private readonly List<AssetHandle> _pageLoads = [];
    private bool _isInit;

    /// <summary>Font files in the content, for languages whose characters the program's own fonts lack.</summary>
    public List<TextAsset> FontObjs = [];
    public List<SpriteAtlas>? CommonAtlas;
    public SceneObject? GameInitPrefab;
    public Sprite? LogoSprite;
    public SceneObject? LoadingPrefab;
    public SceneObject? TipPrefab;
    public SceneObject? TextTipPrefab;
    public SceneObject? StoreDialogPrefab;
    public SpriteAtlas? LocPageAtlas;
    public SceneObject? BoxSpine;
    public List<SpriteAtlas>? PageAtlases;

    /// <summary>Handles of assets that scripts loaded for the lobby's pages.</summary>
    public List<AssetHandle> PageHandles = [];

    /// <summary>What the last load left out, and why; empty if everything was loaded.</summary>
    public string LoadError { get; private set; } = "";

    public bool IsPageInit { get; private set; }
    public bool IsPageReleasing { get; private set; }

    public void LoadInitResource(Action<SceneObject?>? onComplete) => Start(IELoadInitResource(onComplete));

    public IEnumerator IELoadInitResource(Action<SceneObject?>? onComplete)
    {
        // Must come first: until the folder is set, GetConfigFile finds nothing and SaveConfigFile
        // throws.
        CheckCreateConfigDir();
        yield return Take(Assets.LoadAllAsync<TextAsset>("INIT_Fonts"), fonts =>
        {
            FontObjs = fonts;
            // Emptied before the fonts are added, so that running this again doesn't list them
            // twice.
            FontFallback.Clear();
            fonts.ForEach(FontFallback.Add);
        });
        yield return Take(Assets.LoadAllAsync<SpriteAtlas>("INIT_Atlas"), atlases => CommonAtlas = atlases);
        yield return Take(Assets.LoadAsync<Sprite>("Empty"), sprite => EmptySprite = sprite);
        // This template is optional.
        if (Assets.Exists("Prefabs/GameInitPresenter.prefab"))
            yield return IELoadPrefab("GameInitPresenter", template => GameInitPrefab = template, onComplete);
        else
            onComplete?.Invoke(null);
    }

    public void LoadLogo(Action<Sprite?, AssetHandle>? onComplete) => Start(IELoadLogo(onComplete));

    /// <summary>
    /// The picture depends on the selected language. If there is none, LogoSprite becomes null and
    /// the callback still gets null with the handle, which is the receiver's to release.
    /// </summary>
    public IEnumerator IELoadLogo(Action<Sprite?, AssetHandle>? onComplete) =>
        IELoadSprite([$"Logo_Localization/Logo-{Locales.Selected}.png"], (logo, handle) =>
        {
            LogoSprite = logo;
            onComplete?.Invoke(logo, handle);
        });

    /// <summary>Loads the designers' tables and the pictures that every screen uses; only once, unless something fails.</summary>
    public void LoadResource(Action? onComplete)
    {
        // The flag is already set while the steps run, so a second call in that time starts
        // nothing and its callback runs at once.
        if (_isInit)
        {
            onComplete?.Invoke();
            return;
        }
        (_isInit, LoadError) = (true, "");
        LoadTogether(() =>
        {
            // An exception in a step leaves its message in LoadError, which clears the flag and
            // lets the next call try again. The callback runs either way, so callers have to look
            // at LoadError themselves.
            _isInit = LoadError == "";
            onComplete?.Invoke();
        }, LoadConfigFromLua, LoadConfigResDefaultAtlas, LoadConfigResDefualtGrades, LoadConfigResLoadingView);
    }

    public void LoadPageResource(Action? onComplete)
    {
        if (IsPageInit)
        {
            onComplete?.Invoke();
            return;
        }
        // Stays true, even after a failed step, until UnloadMainPageResource resets it.
        IsPageInit = true;
        LoadTogether(onComplete, LoadPageResAudios, LoadPageResLocalAtlas, LoadPageResCardSelectImages, LoadPageResBoxSpines, LoadPageResAtlas);
    }

    // The steps of these loads. Each reports to the task when it is done, even if it failed.

    public IEnumerator LoadConfigFromLua(int taskId) => Step(taskId, "Configs", ReadConfigsStepwise());

    /// <summary>
    /// The load starts as soon as this method is called, because the arguments are evaluated before
    /// Step's iterator runs. The atlases are filed by their own names, which GetSpriteAtlas looks
    /// up.
    /// </summary>
    public IEnumerator LoadConfigResDefaultAtlas(int taskId) => Step(taskId, "ConfigRes:DefaultAtlas",
        Take(Assets.LoadAllAsync<SpriteAtlas>("DE_Atlas"), atlases => atlases.ForEach(atlas => DefaultAtlas[atlas.Name] = atlas)));

    public IEnumerator LoadConfigResDefualtGrades(int taskId) => Step(taskId, "ConfigRes:DefualtGrades",
        Take(Assets.LoadAllAsync<Sprite>("DE_Grades"), sprites => sprites.ForEach(sprite => GradeSprites[sprite.Name] = sprite)));

    /// <summary>
    /// These four load one after another, since IELoadTemplate starts its load only when it is
    /// first advanced. If one throws, Step still goes on to the next.
    /// </summary>
    public IEnumerator LoadConfigResLoadingView(int taskId) => Step(taskId, "ConfigRes:LoadingView",
        IELoadPrefab("LoadingView", template => LoadingPrefab = template, null),
        IELoadPrefab("TipView", template => TipPrefab = template, null),
        IELoadPrefab("UITextTips", template => TextTipPrefab = template, null),
        IELoadPrefab("StoreDialog", template => StoreDialogPrefab = template, null));

    public IEnumerator LoadPageResAudios(int taskId)
    {
        var load = Assets.LoadAllAsync<AudioClip>("CFG_Audios");
        // Noted before the load has finished, so that unloading the lobby also reaches a load
        // still under way. Take is told not to release this handle, since the list does that
        // later.
        _pageLoads.Add(load);
        return Step(taskId, "PageRes:Audios", Take(load, clips =>
        {
            AudioManager.Instance.ClearHallAudioClips();
            AudioManager.Instance.SetHallAudioClips([.. clips]);
        }, false));
    }

    public IEnumerator LoadPageResLocalAtlas(int taskId) => Step(taskId, "PageRes:LocalAtlas",
        Take(Assets.LoadAsync<SpriteAtlas>("Page_Atlas-en"), atlas => LocPageAtlas = atlas));

    public IEnumerator LoadPageResCardSelectImages(int taskId) => Step(taskId, "PageRes:CardSelectImages",
        Take(Assets.LoadAllAsync<Sprite>("CFG_CardSelectImages"), sprites => sprites.ForEach(sprite =>
        {
            // Of two pictures with the same name the first stays and the second is logged.
            if (!CardSelectSprites.TryAdd(sprite.Name, sprite))
                VLDebug.LogError($"CardSelectSprites -> {sprite.Name}");
        })));

    public IEnumerator LoadPageResBoxSpines(int taskId) => Step(taskId, "PageRes:BoxSpines",
        Take(Assets.LoadAsync<SceneObject>("CFG_BoxSpines"), template => BoxSpine = template));

    public IEnumerator LoadPageResAtlas(int taskId) => Step(taskId, "PageRes:Atlas",
        Take(Assets.LoadAllAsync<SpriteAtlas>("CFG_Atlas"), atlases => PageAtlases = atlases));

    // For scripts that want all books or windows loaded up front.

    public IEnumerator LoadPageResStickerBooks(int taskId) => Step(taskId, "PageRes:StickerBooksPrefabs",
        Take(Assets.LoadAllAsync<SceneObject>("CFG_StickerBooks"), books => books.ForEach(book => StickerBooksDict.TryAdd(book.Name, book))));

    public IEnumerator LoadPageResUI(int taskId) => Step(taskId, "PageRes:UIPrefabs",
        Take(Assets.LoadAllAsync<SceneObject>("CFG_UI"), windows => windows.ForEach(window =>
        {
            // The same lock guards this dictionary in Cached. A window that is already there is
            // kept.
            lock (HomeUIPrefabDict)
                HomeUIPrefabDict.TryAdd(window.Name, window);
        })));

    /// <summary>Also frees the memory.</summary>
    public void ReleasePageResource()
    {
        // Unloading goes first, because the collection can free only what is no longer referenced.
        UnloadMainPageResource();
        VLSceneManager.ForceGC();
    }

    /// <summary>
    /// Leaves DefaultAtlas and GradeSprites alone: _isInit stays set, so LoadResource wouldn't fill
    /// them again. IsPageReleasing is true only while this method runs.
    /// </summary>
    public void UnloadMainPageResource()
    {
        (IsPageInit, IsPageReleasing) = (false, true);
        foreach (var handle in _pageLoads.Concat(PageHandles))
            Guard.Run(handle.Release);
        _pageLoads.Clear();
        PageHandles.Clear();
        ReleaseResHandles();
        AudioManager.Instance.ClearHallAudioClips();
        // Leftover entries would make the next page load report duplicates and keep the old
        // pictures.
        CardSelectSprites.Clear();
        ConfigSprites.Clear();
        LocPageSprites.Clear();
        StickerBooksDict.Clear();
        lock (HomeUIPrefabDict)
            HomeUIPrefabDict.Clear();
        (GameInitPrefab, LogoSprite, LocPageAtlas, BoxSpine, PageAtlases) = (null, null, null, null, null);
        IsPageReleasing = false;
    }

    /// <summary>Runs the steps side by side.</summary>
    private static void LoadTogether(Action? onComplete, params Func<int, IEnumerator>[] steps)
    {
        var host = CoroutineHelper.GetInstance();
        var task = host.CreateCoroutineTask(onComplete);
        foreach (var step in steps)
            host.AddTaskStep(task, step);
    }

    /// <summary>A failed step is logged and doesn't hold up the rest.</summary>
    private IEnumerator Step(int taskId, string name, params IEnumerator[] parts)
    {
        // Waits one turn before any work, so even a step with nothing to load can't report its end
        // on its first advance.
        yield return null;
        foreach (var part in parts)
            while (MoveOn(part, name))
                yield return part.Current;
        VLDebug.Log($"TD:{name} --Load complete");
        CoroutineHelper.GetInstance().FinishTaskStep(taskId);
    }

    /// <summary>
    /// Stands apart from Step because C# allows no yield inside a try block that has a catch. It
    /// guards only the part's own code: an enumerator that a part yields would be advanced by the
    /// host, outside this try.
    /// </summary>
    private bool MoveOn(IEnumerator part, string name)
    {
        try
        {
            return part.MoveNext();
        }
        catch (Exception e)
        {
            VLDebug.LogError($"{name} did not load: {e}");
            LoadError = e.Message;
            return false;
        }
    }

    /// <summary>
    /// With no result, the take action is skipped and the target keeps its earlier value. Callers
    /// that pass false for releases have to keep the handle themselves, as the audio step does.
    /// </summary>
    private static IEnumerator Take<T>(AssetHandle<T> load, Action<T> take, bool releases = true) where T : class
    {
        yield return load;
        if (load.Result is { } result)
            take(result);
        if (releases)
            load.Release();
    }

    /// <summary>
    /// Reads one group per turn, so that the tables don't hold up a single frame. A group that
    /// throws ends this iterator, and the groups after it aren't read.
    /// </summary>
    private IEnumerator ReadConfigsStepwise()
    {
        foreach (var group in ConfigGroups())
        {
            group();
            yield return null;
        }
    }
}
