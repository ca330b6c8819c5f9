using System.Collections;

namespace Vellaro.Match3.Managers;

/// <summary>Loading before a battle: the steps run side by side, and each is reported as done even if it fails.</summary>
public partial class BattleResourceLoader
{
    private static readonly (Func<bool> Applies, ItemType Type)[] ExtraItems =
    [
        (() => HasUnusual(UnusualType.Arrow), ItemType.Arrow),
        (() => HasUnusual(UnusualType.Bean), ItemType.Bean),
        (() => HasUnusual(UnusualType.Crown), ItemType.Crown),
        (() => HasUnusual(UnusualType.Crystal), ItemType.Crystal),
        (() => HasUnusual(UnusualType.Monster), ItemType.Monster),
        (() => HasUnusual(UnusualType.Treasure), ItemType.Treasure),
        (() => HasUnusual(UnusualType.Diamond) || HasMode(ModeType.ColorDiamonds), ItemType.Diamond),
        (() => HasUnusual(UnusualType.Butterfly) || HasMode(ModeType.ButterFlyEffect), ItemType.Butterfly),
        (() => HasMode(ModeType.MusicalNote) || HasCard(133), ItemType.MusicalNote),
        (() => HasCard(125), ItemType.Mushroom),
        (() => HasCard(126), ItemType.Skull),
        (() => HasCard(127), ItemType.Bomberman),
        (() => HasCard(134), ItemType.Puffer),
        (() => HasCard(134), ItemType.Cuttlefish),
        (() => HasCard(135), ItemType.Bat),
        (() => HasCard(136), ItemType.Soccer),
    ];

    private static readonly int[] AllPerks = [201, 202, 203, 205, 206, 208, 209, 210, 211, 212];

    public void LoadResource(Action? onComplete)
    {
        if (_IsCachedResource)
        {
            onComplete?.Invoke();
            return;
        }
        _IsCachedResource = true;
        _ieHelper = CoroutineHelper.GetInstance();
        _ieTaskId = _ieHelper.CreateCoroutineTask(() =>
        {
            PreparePictures();
            onComplete?.Invoke();
        });
        foreach (var step in (Func<IEnumerator>[])
            [
                LoadAtlases, () => LoadTemplates("BT_Items", ItemPrefabDict, "MatchItemPrefabs"), LoadBoard,
                () => LoadTemplates("BT_FX", FXPrefabDict, "FXEffectPrefabs"), LoadModes,
                () => LoadTemplates("BT_UI", UIPrefabDict), LoadAudios, LoadShakes, LoadRoles, LoadPerks, LoadExtraItems,
            ])
            _ieHelper.AddTaskStep(_ieTaskId, id => Report(step(), id));
    }

    /// <summary>Runs while the loading screen covers the battle: decoding a portrait when its skill begins would freeze the game.</summary>
    private void PreparePictures()
    {
        foreach (var templates in (Dictionary<string, SceneObject>[])
            [ItemPrefabDict, FXPrefabDict, UIPrefabDict, RolePrefabDict, PerksPrefabDict, CoverPrefabDict])
            foreach (var template in templates.Values)
                Graphics.Prepare(template);
        foreach (var word in LocBattleAtlas?.Sprites ?? [])
            word.Texture.Prepare();
    }

    private static bool HasUnusual(UnusualType type) => NetService.Instance.UnusualData?.UnusualType == type;
    private static bool HasMode(ModeType mode) => BattleInfo.InitInfo?.modeArray?.Contains((short)mode) == true;
    private static bool HasCard(int card) => BattleInfo.UserInfo?.CardId == card || BattleInfo.OpInfo?.CardId == card;

    /// <summary>A failed step is logged, and the battle starts without its assets.</summary>
    private IEnumerator Report(IEnumerator step, int taskId)
    {
        while (true)
        {
            try
            {
                if (!step.MoveNext())
                    break;
            }
            catch (Exception e)
            {
                VLDebug.LogError($"A part of the battle did not load: {e}");
                break;
            }
            yield return step.Current;
        }
        _ieHelper!.FinishTaskStep(taskId);
    }

    private IEnumerator LoadTemplates(string label, Dictionary<string, SceneObject> into, string? name = null)
    {
        var load = Hold(Assets.LoadAllAsync<SceneObject>(label));
        yield return load;
        foreach (var template in load.Result ?? [])
            into.TryAdd(template.Name, template);
        if (name != null && load.Result != null)
            VLDebug.Log($"BattleResLoading -> {name} Done {load.Result.Count}");
    }

    private IEnumerator LoadOne<T>(string address, Action<T> take) where T : class
    {
        var load = Hold(Assets.LoadAsync<T>(address));
        yield return load;
        if (load.Result != null)
            take(load.Result);
    }

    private IEnumerator LoadAtlases()
    {
        yield return LoadOne<SpriteAtlas>("BattleAtlas/Atlas-BattleUI_1.spriteatlas", a => BattleAtlas_1 = a);
        yield return LoadOne<SpriteAtlas>("BattleAtlas/Atlas-BattleUI_2.spriteatlas", a => BattleAtlas_2 = a);
        VLDebug.Log("BattleResLoading -> BattleAtlas Done");
        var language = VLLocalizationSettings.CurrentLanguage is "ja" or "ko" ? VLLocalizationSettings.CurrentLanguage : "en";
        yield return LoadOne<SpriteAtlas>($"Battle_Atlas/{language}/Loc-Battle_Atlas.spriteatlas", a => LocBattleAtlas = a);
        VLDebug.Log("BattleResLoading -> LocalizationAtlas Done");
    }

    private IEnumerator LoadBoard()
    {
        var cells = Hold(Assets.LoadAllAsync<SceneObject>("BT_Cells"));
        yield return cells;
        CellPrefab = cells.Result?.FirstOrDefault();
        var tiles = Hold(Assets.LoadAllAsync<Sprite>("BT_TileImages"));
        yield return tiles;
        CellImages = [.. tiles.Result ?? []];
        var texts = Hold(Assets.LoadAllAsync<TextAsset>("BT_Levels"));
        yield return texts;
        BattleLevels = [.. (texts.Result ?? []).Select(t => LevelCheck.Read(t.Text, t.Name)).OfType<BattleLevel>()];
        CurBattleLevel = BattleLevels.FirstOrDefault();
        VLDebug.Log($"BattleResLoading -> BattleLevelConfig Done {BattleLevels.Length}");
    }

    private IEnumerator LoadModes()
    {
        foreach (var mode in (ModeType[])[ModeType.LaserMatches, ModeType.GreenBest])
            if (HasMode(mode))
                yield return LoadTemplates($"MODE_{(int)mode}", FXPrefabDict);
        if (BattleInfo.InitInfo?.modeArray is { Count: > 0 })
            VLDebug.Log("BattleResLoading -> ModeUIPrefabs Done");
    }

    private IEnumerator LoadAudios()
    {
        var voice = VLLocalizationSettings.CurrentLanguage switch
        {
            "zh-TX" or "zh-CN" => "zh-CN",
            "ja" => "ja",
            "ko" => "ko",
            _ => "en",
        };
        foreach (var (label, name) in ((string, string)[])[("BT_Audios", "Audio"), ($"Voice-{voice}", "Voice")])
        {
            var load = Hold(Assets.LoadAllAsync<AudioClip>(label));
            yield return load;
            AudioManager.Instance.SetBattleAudioClips([.. load.Result ?? []]);
            VLDebug.Log($"BattleResLoading -> {name} Done {load.Result?.Count ?? 0}");
        }
    }

    private IEnumerator LoadShakes()
    {
        yield return LoadOne<ShakeData>("CameraShake.asset", d => CameraShakeData = d);
        yield return LoadOne<ShakeData>("DragobBallCameraShake.asset", d => DragonBallCameraShakeData = d);
    }

    private IEnumerator LoadRoles()
    {
        var sides = new[] { BattleInfo.UserInfo, BattleInfo.OpInfo }.Where(s => s is { CardId: > 0 }).DistinctBy(s => (s.CardId, s.SkinId)).ToArray();
        foreach (var side in sides)
            yield return LoadOne<SceneObject>(RoleAddress(side.CardId, side.SkinId), role => RolePrefabDict.TryAdd(role.Name, role));
        VLDebug.Log($"BattleResLoading -> RolePrefabs Done {RolePrefabDict.Count}");
        foreach (var side in sides)
            LoadCardPicture(side);
    }

    private static string RoleAddress(int cardId, int skinId)
    {
        var configs = ConfigResourceLoader.Instance;
        if (configs.GetWornSkin(cardId, skinId) is { } skin)
            return $"{(skinId < 1 ? "BattleRoles" : "BattleRolesSkin")}/Role_{skin.prefab_name}.prefab";
        VLDebug.LogError($"None Skin Config: {skinId}");
        foreach (var side in new[] { BattleInfo.UserInfo, BattleInfo.OpInfo })
            if (side?.CardId == cardId)
                side.SkinId = 0;
        if (configs.GetCardConfig(cardId) == null)
            VLDebug.LogError($"None Card Config: {cardId}");
        return $"BattleRoles/Role_{cardId}.prefab";
    }

    /// <summary>Loads in the background; nothing waits for it.</summary>
    private void LoadCardPicture(PlayerData side)
    {
        var configs = ConfigResourceLoader.Instance;
        var picture = configs.GetSkinConfig(side.SkinId)?.skin_icon ?? configs.GetCardConfig(side.CardId)?.icon;
        if (picture == null)
        {
            VLDebug.LogError($"Card{side.CardId} no config");
            return;
        }
        var owner = new SceneObject("imageTemp");
        goList.Add(owner);
        configs.LoadAssetAsync(owner, AssetType.CardImage, picture, sprite => CardSpriteDict.TryAdd(sprite.Name, sprite));
    }

    private IEnumerator LoadPerks()
    {
        var perks = HasCard(151) ? AllPerks : new[] { BattleInfo.UserInfo, BattleInfo.OpInfo }.OfType<PlayerData>()
            .SelectMany(s => new[] { s.IsPerks1Unlocked ? s.Perks1Id : 0, s.IsPerks2Unlocked ? s.Perks2Id : 0 })
            .Where(id => id != 0).Distinct().ToArray();
        foreach (var id in perks)
            yield return LoadOne<SceneObject>($"BattlePerks/Perks_{id}.prefab", perk => PerksPrefabDict.TryAdd(perk.Name, perk));
        if (perks.Length > 0)
            VLDebug.Log($"BattleResLoading -> PerksPrefabs Done {perks.Length}");
    }

    private IEnumerator LoadExtraItems()
    {
        foreach (var name in ExtraItems.Where(e => e.Applies()).SelectMany(e => PieceKinds.TemplatesOf(e.Type)).ToArray())
            yield return LoadOne<SceneObject>($"BattleItems2/{name}.prefab", item => ItemPrefabDict.TryAdd(item.Name, item));
    }
}
