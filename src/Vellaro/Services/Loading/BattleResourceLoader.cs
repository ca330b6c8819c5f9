/*
 * Holds the templates, pictures and levels of a battle and takes them down afterwards. Hold
 * gathers asset handles in one list, which ReleaseAsyncOperationHandleCache empties. Release and
 * ReleaseInTutorial share ReleaseScene, which stops running loads, destroys objects and then deals
 * with the assets; the two differ only in that last step.
 */
namespace Vellaro.Match3.Managers;

/// <summary>Loads everything that a battle shows and plays before its scene is built.</summary>
public partial class BattleResourceLoader : Singleton<BattleResourceLoader>
{
    private readonly List<AssetHandle> _asyncOperationHandlesCache = [];
    private readonly Dictionary<string, Routine> _loadIEDict = [];
    private readonly HashSet<string> _audioLoadSet = [];
    private readonly Dictionary<string, SceneObject> _extraAsyncObjectDict = [];
    private readonly List<SceneObject> goList = [];

    private CoroutineHelper? _ieHelper;
    /// <summary>
    /// Zero means no task: ReleaseScene stops one only for a number above zero.
    /// </summary>
    private int _ieTaskId;
    private bool _IsCachedResource;
    private bool _isReleasing;

    public SceneObject? CellPrefab;
    public Dictionary<string, SceneObject> ItemPrefabDict = [];
    public Dictionary<string, SceneObject> FXPrefabDict = [];
    public Dictionary<string, SceneObject> UIPrefabDict = [];
    public Dictionary<string, SceneObject> RolePrefabDict = [];
    public Dictionary<string, SceneObject> PerksPrefabDict = [];
    public Dictionary<string, SceneObject> CoverPrefabDict = [];
    public Dictionary<string, Sprite> CardSpriteDict = [];
    public Dictionary<string, SceneObject> RoleSkinEffectDict = [];
    public Dictionary<string, Sprite?> ElementSprites = [];

    /// <summary>Light and dark, alternating.</summary>
    public Sprite[] CellImages = [];
    public BattleLevel[] BattleLevels = [];
    public BattleLevel? CurBattleLevel;
    public SpriteAtlas? BattleAtlas_1;
    public SpriteAtlas? BattleAtlas_2;
    public SpriteAtlas? LocBattleAtlas;
    public SpriteAtlas? LoadingAtlas;
    public ShakeData? CameraShakeData;
    public ShakeData? DragonBallCameraShakeData;
    public SceneObject? LoadingPrefab;

    public void SetTutorialLevel(string levelName)
    {
        // An unknown name leaves the current level as it was; of several equal names the first
        // counts.
        if (Array.Find(BattleLevels, l => l.Name == levelName) is { } level)
            CurBattleLevel = level;
    }

    /// <summary>Call this after the battle. The loader can't be used any more; the next battle gets a new one.</summary>
    public void Release() => ReleaseScene(ReleaseAsyncOperationHandleCache);

    /// <summary>Keeps the assets, since the next tutorial battle follows at once.</summary>
    public void ReleaseInTutorial() => ReleaseScene(() => { });

    public void ReleaseAsyncOperationHandleCache()
    {
        // Works on a copy and empties the list first, so a release that reaches the list again
        // can't disturb the loop, and a second call finds no handle to release twice.
        AssetHandle[] handles = [.. _asyncOperationHandlesCache];
        _asyncOperationHandlesCache.Clear();
        foreach (var handle in handles)
            Guard.Run(handle.Release);
    }

    /// <summary>A failed step doesn't keep the others from running.</summary>
    private void ReleaseScene(Action releaseAssets)
    {
        _isReleasing = true;
        Guard.Run(() =>
        {
            // Loads stop before the objects and handles go, so that they don't carry on with
            // things already destroyed.
            foreach (var routine in _loadIEDict.Values)
                routine.Stop();
            _loadIEDict.Clear();
        });
        Guard.Run(() =>
        {
            goList.ForEach(go => EngineObject.Destroy(go));
            goList.Clear();
        });
        Guard.Run(() =>
        {
            if (_ieTaskId > 0)
                _ieHelper?.StopTaskStep(_ieTaskId);
            _ieTaskId = 0;
        });
        Guard.Run(() => AudioManager.Instance.ClearBattleAudioClips());
        _audioLoadSet.Clear();
        // Comes after the objects are destroyed, since these may still use the assets. In the
        // tutorial the action is empty, and the handles stay listed for a later Release.
        Guard.Run(releaseAssets);
        Guard.Run(SpawnPool.DestroyAll);
    }

    /// <summary>
    /// Returns the same handle, so a load can be registered in the expression that starts it.
    /// </summary>
    private AssetHandle<T> Hold<T>(AssetHandle<T> handle) where T : class
    {
        _asyncOperationHandlesCache.Add(handle);
        return handle;
    }
}
