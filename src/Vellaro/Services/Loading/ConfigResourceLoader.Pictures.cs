/*
 * Finds pictures in two ways. Flags, icons and grades come at once from atlases and dictionaries
 * that the load steps have filled, and are null before that. Others are loaded by address through
 * IELoadSprite, which tries several addresses in order and hands over the picture with its handle.
 * LoadAssetAsync sits on top of these loaders and ties the handle to an owner object, so its
 * callers needn't release it.
 */
using System.Collections;

namespace Vellaro.Match3.Managers;

/// <summary>
/// Chooses the loader in LoadAssetAsync; a value without a case there is only logged. ConfigImage,
/// StickerSprite, RoleSprite, RoleBackSprite and HighLadderSprite all end in GetConfigImage.
/// </summary>
public enum AssetType
{
    ConfigImage,
    PapaImage,
    LoadLogo,
    StickerSprite,
    CardImage,
    RoleSprite,
    RoleBackSprite,
    HighLadderSprite,
    SpriteFullPath,
}

/// <summary>Pictures by name: from the atlases at once, from the catalog as soon as they are loaded.</summary>
public partial class ConfigResourceLoader
{
    private const string LockPicture = "100_lock";

    /// <summary>
    /// Shared by icons, team flags and country flags and keyed by picture name alone, so a name has
    /// to be unique across those atlases. A null value records that an atlas lacks the picture.
    /// </summary>
    public Dictionary<string, Sprite?> DefaultSprites = [];
    public Dictionary<string, SpriteAtlas> DefaultAtlas = [];
    public Dictionary<string, Sprite> GradeSprites = [];
    public Dictionary<string, Sprite> CardSelectSprites = [];
    public Dictionary<string, Sprite> ConfigSprites = [];
    public Dictionary<string, Sprite> LocPageSprites = [];
    public Sprite? EmptySprite;

    public Sprite? GetGradeImage(CardGradeType grade, int star) => GetGradeImage((int)grade, star);
    /// <summary>
    /// Grade 3 with 2 stars asks for GradeBack_4. The result is null if that picture isn't loaded.
    /// </summary>
    public Sprite? GetGradeImage(int grade, int star) => GetGradeBackImage($"GradeBack_{GradeNumber(grade, star)}");
    public Sprite? GetGradeSkinImage(int grade, int star) => GetGradeBackImage($"Skin_{GradeNumber(grade, star)}");
    public Sprite? GetGradeSkinIconImage(int grade, int star) => GetGradeBackImage($"SkinIcon_{GradeNumber(grade, star)}");
    public Sprite? GetGradeBackImage(string spriteKey) => GradeSprites.GetValueOrDefault(spriteKey);
    /// <summary>
    /// Null until the lobby's card pictures are loaded, and again after they are unloaded.
    /// </summary>
    public Sprite? GetCardTitleImage(CardGradeType grade) => CardSelectSprites.GetValueOrDefault($"InforDes_{(int)grade}");
    public SpriteAtlas? GetSpriteAtlas(string atlasName) => DefaultAtlas.GetValueOrDefault(atlasName);

    public Sprite? GetDefaultSprite(string targetName) => FromAtlas("SpriteAtlas", targetName);
    public Sprite? GetDefaultImage(string imgName) => GetDefaultSprite(imgName);
    public Sprite? GetUserLocalIconImage(string targetName) => GetDefaultSprite(targetName);
    public Sprite? GetDefaultUserIconImage() => GetDefaultSprite("DefaultUserIcon");
    public Sprite? GetDefaultUserFrameImage() => GetDefaultSprite("DefaultUserFrame");
    public Sprite? GetDefaultOtherIconImage() => GetDefaultSprite("DefaultOtherIcon");
    public Sprite? GetDefaultOtherFrameImage() => GetDefaultSprite("DefaultOtherFrame");

    public Sprite? GetCountryFlagSprite(string? spriteName)
    {
        // Codes are looked up in capitals, so "us" and "US" share one cache entry.
        var code = (spriteName ?? "").ToUpperInvariant();
        if (code == "")
            return EmptySprite;
        if (DefaultSprites.TryGetValue(code, out var known))
            return known;
        if (GetSpriteAtlas("FlagsAtlas")?.GetSprite(code) is { } flag)
            return DefaultSprites[code] = flag;
        // Also reached while the flag atlas isn't loaded. The miss isn't stored, so a later call
        // looks again.
        VLDebug.LogWarning($"GetCountryFlagSprite - no sprite:{code}");
        return null;
    }

    public Sprite? GetCountryFlagSprite() => GetCountryFlagSprite(Or(HttpService.Instance.LoginResult?.city, "US"));

    public Sprite? GetFlagSprite()
    {
        var http = HttpService.Instance;
        // Before login the flag is US; after it, the chosen flag name counts, with US again if
        // that is empty.
        return GetCountryFlagSprite(http.LoginResult == null ? "US" : Or(http.FlagName, "US"));
    }

    public Sprite? GetRandomCountryFlagSprite() => GetCountryFlagSprite(GetRandomCountryCode());

    public Sprite? GetTeamIconImage(string? spriteName)
    {
        if (string.IsNullOrEmpty(spriteName))
        {
            VLDebug.LogError($"TeamIcon is Null -> {spriteName}");
            spriteName = "flag1";
        }
        // Names with a hyphen are turned into the atlas's form: "flag-12" becomes "flag12", while
        // "flag12" passes unchanged.
        return FromAtlas("TeamFlagsAtlas", spriteName.StartsWith("flag-", StringComparison.Ordinal) ? spriteName.Replace("flag-", "flag") : spriteName);
    }

    /// <summary>The callback isn't called for an empty name. The receiver owns the handle.</summary>
    public void GetConfigImage(string imgName, Action<Sprite?, AssetHandle> onComplete) => Start(IEGetConfigImage(imgName, onComplete));

    /// <summary>
    /// An empty name gives an enumerator that ends at once. Otherwise the general folder is tried
    /// before the English one.
    /// </summary>
    public IEnumerator IEGetConfigImage(string imgName, Action<Sprite?, AssetHandle> onComplete) => string.IsNullOrEmpty(imgName)
        ? Enumerable.Empty<object>().GetEnumerator()
        : IELoadSprite([$"ConfigImages/{imgName}.png", $"PageConfig/en/{imgName}.png"], onComplete);

    /// <summary>Cards without a picture show the locked one.</summary>
    public void GetCardImage(string imgName, Action<Sprite?, AssetHandle> onComplete) => Start(
        IELoadSprite([$"ConfigImages/{imgName}.png", $"PageConfig/en/{imgName}.png", $"ConfigImages/{LockPicture}.png"], onComplete));

    public void GetStickerSprite(string stickerSprite, Action<Sprite?, AssetHandle> onComplete) => GetConfigImage(stickerSprite, onComplete);
    public void GetRoleSprite(string roleSprite, Action<Sprite?, AssetHandle> onComplete) => GetConfigImage(roleSprite, onComplete);
    public void GetRoleBackSprite(string roleBack, Action<Sprite?, AssetHandle> onComplete) => GetConfigImage(roleBack, onComplete);
    public void GetHighLadderSprite(string imgName, Action<Sprite?, AssetHandle> onComplete) => GetConfigImage(imgName, onComplete);
    public void GetFrameSprite(string imgName, Action<Sprite?> onComplete) => GetConfigImage(imgName, (sprite, _) => onComplete(sprite));
    public void GetPapaImage(string imgName, Action<Sprite?, AssetHandle> onComplete) => Start(IEGetPapaImage(imgName, onComplete));
    public void GetSpriteAssetWithPath(string imgFullPath, Action<Sprite?, AssetHandle> onComplete) => Start(IEGetSpriteAssetWithPath(imgFullPath, onComplete));

    /// <summary>
    /// An empty name tries PapaEmpty and then Empty. A name such as "x" tries
    /// PapaLadderImages/x.png and then ConfigImages/x.png.
    /// </summary>
    public IEnumerator IEGetPapaImage(string imgName, Action<Sprite?, AssetHandle> onComplete) =>
        IELoadSprite([$"PapaLadderImages/{Or(imgName, "PapaEmpty")}.png", string.IsNullOrEmpty(imgName) ? "Empty" : $"ConfigImages/{imgName}.png"], onComplete);

    public IEnumerator IEGetSpriteAssetWithPath(string imgFullPath, Action<Sprite?, AssetHandle> onComplete) =>
        IELoadSprite([imgFullPath], (sprite, handle) =>
        {
            // A path without a picture brings no callback, whereas GetCardImage and GetPapaImage
            // pass null on.
            if (sprite != null)
                onComplete(sprite, handle);
        });

    /// <summary>Delivers the picture only while the owner exists, and releases it when the owner is gone.</summary>
    public void LoadAssetAsync(SceneObject owner, AssetType type, string assetName, Action<Sprite>? onComplete)
    {
        Action<string, Action<Sprite?, AssetHandle>>? load = type switch
        {
            AssetType.ConfigImage => GetConfigImage,
            AssetType.PapaImage => GetPapaImage,
            AssetType.LoadLogo => (_, deliver) => LoadLogo(deliver),
            AssetType.StickerSprite => GetStickerSprite,
            AssetType.CardImage => GetCardImage,
            AssetType.RoleSprite => GetRoleSprite,
            AssetType.RoleBackSprite => GetRoleBackSprite,
            AssetType.HighLadderSprite => GetHighLadderSprite,
            AssetType.SpriteFullPath => GetSpriteAssetWithPath,
            _ => null,
        };
        if (load == null)
        {
            VLDebug.LogError($"LoadAssetAsync:load asset type '{(int)type}' is error.");
            return;
        }
        load(assetName, (sprite, handle) =>
        {
            // Checked on delivery and not at the start, because the owner may be destroyed while
            // the picture loads.
            if (!owner.Alive() || sprite == null)
            {
                handle.Release();
                return;
            }
            // Registered before the callback runs, so the handle is already tied to the owner if
            // the callback throws.
            CatalogManager.Instance.AddHandleWeakRef(owner, handle);
            onComplete?.Invoke(sprite);
        });
    }

    private static string Or(string? text, string otherwise) => string.IsNullOrEmpty(text) ? otherwise : text;

    /// <summary>Stars raise a grade; legends are above all others.</summary>
    private static int GradeNumber(int grade, int star) =>
        grade == (int)CardGradeType.Legend ? 6 : star == 0 ? grade : grade + star - 1;

    private static void Start(IEnumerator load) => CoroutineHelper.GetInstance().StartExec(load);

    /// <summary>Loads the first address that has a picture.</summary>
    private static IEnumerator IELoadSprite(string[] addresses, Action<Sprite?, AssetHandle> onComplete)
    {
        AssetHandle<Sprite>? load = null;
        foreach (var address in addresses)
        {
            // Missing addresses are skipped, except the last, which is loaded regardless. So there
            // is a handle to pass on even if no picture exists, and the sprite is then null. This
            // needs at least one address.
            if (!Assets.Exists(address) && address != addresses[^1])
                continue;
            // Gives back an earlier address that exists but yielded no picture; only the last
            // handle reaches the receiver.
            load?.Release();
            load = Assets.LoadAsync<Sprite>(address);
            yield return load;
            if (load.Result != null)
                break;
        }
        // An error in the receiver is logged here and doesn't reach the coroutine's host.
        try
        {
            onComplete(load!.Result, load);
        }
        catch (Exception e)
        {
            VLDebug.LogError(e);
        }
    }

    private Sprite? FromAtlas(string atlasName, string name)
    {
        // Once the atlas is there, its answer is stored even if it is null. While the atlas is
        // missing nothing is stored, so a later call can still succeed.
        if (DefaultSprites.TryGetValue(name, out var known))
            return known;
        return GetSpriteAtlas(atlasName) is { } atlas ? DefaultSprites[name] = atlas.GetSprite(name) : null;
    }
}
