namespace Vellaro.Match3.Managers;

/// <summary>Creates the objects of the board. Those needed in large numbers come from pools.</summary>
public partial class BattleResourceLoader
{
    private static readonly Dictionary<CoverType, string> ItemCovers = new()
    {
        [CoverType.VineRocketH] = "CoverVineRH",
        [CoverType.VineRocketV] = "CoverVineRV",
        [CoverType.VineBomb] = "CoverVineBB",
        [CoverType.VineLightning] = "CoverVineLN",
        [CoverType.BubbleB] = "CoverBubbleB",
        [CoverType.BubbleR] = "CoverBubbleR",
        [CoverType.Sonic] = "CoverSonic",
        [CoverType.DogBone] = "CoverDogBone",
        [CoverType.Dust] = "CoverDust",
    };

    private static readonly Dictionary<CoverType, string> CellCovers = new()
    {
        [CoverType.DoubleScore] = "CoverCellDoubleScore",
        [CoverType.Rainbow] = "CoverCellRainbow",
        [CoverType.Bullseye] = "CoverCellBullseye",
        [CoverType.ExtraMove] = "CoverCellExtraMove",
        [CoverType.CatPaw] = "CoverCellCatPaw",
    };

    private SpawnPool? _cellPool, _itemPool, _skillObjectPool, _coverPool, _fxPool, _cellCoverPool;

    public void CreatePools()
    {
        SpawnPool.DestroyAll();
        _cellPool = SpawnPool.Create("CellPool");
        _itemPool = SpawnPool.Create("ItemPool");
        _skillObjectPool = SpawnPool.Create("SkillObjectPool");
        _coverPool = SpawnPool.Create("CoverPool");
        _fxPool = SpawnPool.Create("FXPool");
        _cellCoverPool = SpawnPool.Create("CellCoverPool");
    }

    public SceneObject CreateCell(Vector3 pos, Vector3 rot, Transform? parent) => _cellPool!.Spawn(CellPrefab!, pos, rot, parent);

    public SceneObject? CreateItem(ItemType itemType, ColorType colorType, Vector3 pos, Vector3 rot, Transform? parent)
    {
        var go = Spawn(_itemPool, ItemName(itemType, colorType), "BattleItems2", ItemPrefabDict, pos, rot, parent);
        if (go == null)
            return null;
        Tween.Kill(go.Transform);
        // A reused piece may still show the end of its blast.
        foreach (var animator in go.GetComponentsInChildren<Animator>(true))
            animator.Rebind();
        return go;
    }

    public SceneObject? CreateColorItem(ColorType colorType, ItemType itemType, Vector3 pos, Vector3 rot, Transform? parent) =>
        CreateItem(itemType, colorType, pos, rot, parent);

    public SceneObject? CreateRandomColorItem(ItemType itemType, Vector3 pos, Vector3 rot, Transform? parent, out ColorType colorType)
    {
        colorType = (ColorType)RandomTool.Range((int)ColorType.Color1, BattleInfo.InitInfo.colorNum + 2);
        return CreateItem(itemType, colorType, pos, rot, parent);
    }

    public Transform? CreateInitItem(Transform? parent)
    {
        var go = Spawn(_itemPool, "Item1", "BattleItems2", ItemPrefabDict, Vector3.Zero, Vector3.Zero, parent);
        go?.SetActive(false);
        return go?.Transform;
    }

    public SceneObject? CreateCover(ItemView item, CoverType coverType, Vector3 pos, Vector3 rot, Transform? parent) =>
        SpawnCover(_coverPool, ItemCovers, coverType, pos, rot, parent);

    /// <summary>Left for scripts to implement.</summary>
    public SceneObject? CreateCover(Vector3 pos, Vector3 rot, Transform? parent) => null;

    public SceneObject? CreateCellCover(CellView cell, CoverType coverType, Vector3 pos, Vector3 rot, Transform? parent) =>
        SpawnCover(_cellCoverPool, CellCovers, coverType, pos, rot, parent);

    public SceneObject? CreateFX(FXType fxType, Vector3 pos, Vector3 rot, Transform? parent) =>
        CreateFXWithName(fxType.ToString(), pos, rot, parent);

    public SceneObject? CreateFXWithName(string fxType, Vector3 pos, Vector3 rot, Transform? parent) =>
        Spawn(_fxPool, fxType, "BattleFX2", FXPrefabDict, pos, rot, parent);

    /// <summary>An unpooled copy, which its owner must destroy.</summary>
    public SceneObject? InstantiateFX(FXType fxType, Vector3 pos, Vector3 rot, Transform? parent) =>
        InstantiateFXWithName(fxType.ToString(), pos, rot, parent);

    public SceneObject? InstantiateFXWithName(string fxType, Vector3 pos, Vector3 rot, Transform? parent)
    {
        if (GetFXPrefab(fxType) is not { } template)
            return null;
        var go = Templates.Instantiate(template, pos, rot, parent);
        go.Transform.LocalScale = Vector3.One;
        return go;
    }

    public SceneObject? GetFXPrefab(string fxName) => GetPrefab(fxName, "BattleFX2", FXPrefabDict);

    /// <summary>Loads a template on first use and blocks until it is ready.</summary>
    public SceneObject? GetPrefab(string prefabName, string prefix, Dictionary<string, SceneObject> dictionary)
    {
        if (dictionary.TryGetValue(prefabName, out var known))
            return known;
        var load = Hold(Assets.LoadAsync<SceneObject>($"{prefix}/{prefabName}.prefab"));
        load.WaitForCompletion();
        if (load.Result is { } template)
            dictionary.TryAdd(prefabName, template);
        return load.Result;
    }

    public SceneObject? CreateRole(int cardId, int skinId, Transform? parent)
    {
        var skin = ConfigResourceLoader.Instance.GetWornSkin(cardId, skinId);
        return CopyOf(RolePrefabDict, $"Role_{skin?.prefab_name ?? cardId.ToString()}", parent);
    }

    /// <summary>The perks of both sides are loaded before the battle, gifted ones on demand.</summary>
    public SceneObject? CreatePerks(int perksId, Transform? parent)
    {
        GetPrefab($"Perks_{perksId}", "BattlePerks", PerksPrefabDict);
        return CopyOf(PerksPrefabDict, $"Perks_{perksId}", parent);
    }

    public SceneObject? CreateUI(string uiPrefabName, Transform? parent)
    {
        GetPrefab(uiPrefabName, "BattleUI", UIPrefabDict);
        return CopyOf(UIPrefabDict, uiPrefabName, parent);
    }

    public SceneObject? GetSkillObjectFromPool(SceneObject? obj, Transform? parent) => GetSkillObjectFromPool(obj, parent, Vector3.One);
    public SceneObject? GetSkillObjectFromPool(SceneObject? obj, Transform? parent, Vector3 pos) => GetSkillObjectFromPool(obj, parent, pos, Vector3.Zero);

    public SceneObject? GetSkillObjectFromPool(SceneObject? obj, Transform? parent, Vector3 pos, Vector3 rot) =>
        obj.Alive() ? _skillObjectPool?.Spawn(obj, pos, rot, parent) : null;

    public void PutSkillObjectToPool(SceneObject? obj) => PutSkillObjectToPool(obj.OrNone()?.Transform);
    public void PutSkillObjectToPool(Transform? instance) => _skillObjectPool?.Despawn(instance);

    public void RemoveCell(CellView? cellView) => _cellPool?.Despawn(cellView?.transform);

    public void RemoveItem(ItemView? itemView)
    {
        if (itemView == null)
            return;
        RemoveItem(itemView.transform);
        itemView.transform = null;
    }

    public void RemoveItem(Transform? tsfm)
    {
        if (_itemPool?.IsSpawned(tsfm) != true)
            return;
        Tween.Kill(tsfm!);
        _itemPool.Despawn(tsfm);
    }

    public void RemoveCover(CoverView? coverView)
    {
        if (coverView.Alive() && _coverPool?.Despawn(coverView.Transform) == false)
            coverView.Object.SetActive(false);
    }

    public void RemoveCellCover(CellCoverView? coverView) => _cellCoverPool?.Despawn(coverView.OrNone()?.Transform);

    public void RemoveFX(SceneObject? fxGo)
    {
        if (!fxGo.Alive() || _fxPool?.IsSpawned(fxGo.Transform) != true)
            return;
        foreach (var trail in fxGo.GetComponentsInChildren<Trail>(true))
            trail.Clear();
        _fxPool.Despawn(fxGo.Transform);
    }

    public Sprite? GetCardSprite(string cardIconName) => CardSpriteDict.GetValueOrDefault(cardIconName);

    public Sprite? GetElementSprite(string spriteName)
    {
        if (!ElementSprites.TryGetValue(spriteName, out var sprite))
            ElementSprites[spriteName] = sprite = BattleAtlas_1?.GetSprite(spriteName);
        return sprite;
    }

    /// <summary>Players always see their own pieces in the first colour.</summary>
    private static string? ItemName(ItemType type, ColorType colour)
    {
        var number = colour switch
        {
            ColorType.Color1 => NetService.Instance.IsLeader ? 1 : 2,
            ColorType.Color2 => NetService.Instance.IsLeader ? 2 : 1,
            >= ColorType.Color3 and <= ColorType.Color6 => (int)colour - 1,
            _ => 0,
        };
        var name = PieceKinds.TemplateOf(type, number);
        if (name != null || type != ItemType.Diamond)
            return name;
        VLDebug.LogWarning($"Diamond Create -> RealColor:{colour} - DefaultColor:Color3");
        return PieceKinds.TemplatesOf(type).First();
    }

    private static SceneObject? CopyOf(Dictionary<string, SceneObject> templates, string name, Transform? parent) =>
        templates.TryGetValue(name, out var template) && template.Alive() ? Templates.Instantiate(template, parent) : null;

    private SceneObject? SpawnCover(
        SpawnPool? pool, Dictionary<CoverType, string> names, CoverType type, Vector3 pos, Vector3 rot, Transform? parent)
    {
        var go = Spawn(pool, names.GetValueOrDefault(type), "BattleCovers", CoverPrefabDict, pos, rot, parent);
        if (go != null)
            go.Transform.LocalPosition = Vector3.Zero;
        return go;
    }

    private SceneObject? Spawn(
        SpawnPool? pool, string? name, string folder, Dictionary<string, SceneObject> templates, Vector3 pos, Vector3 rot, Transform? parent)
    {
        if (name == null || pool == null || GetPrefab(name, folder, templates) is not { } template)
            return null;
        var go = pool.Spawn(template, pos, rot, parent);
        go.Transform.LocalScale = Vector3.One;
        return go;
    }
}
