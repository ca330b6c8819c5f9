namespace Vellaro.Match3.Presenters;

/// <summary>Plays all board effects. Their objects come from the effect pool and return to it by themselves.</summary>
public partial class FXPresenter : MonoBase
{
    private static readonly (int Count, FXType[] Types)[] Warmed =
    [
        (10,
        [
            FXType.FX_Score_Blue, FXType.FX_Score_Red, FXType.FX_Explode, FXType.FX_PreExplode, FXType.FX_Explode_1,
            FXType.FX_Explode_2, FXType.FX_Explode_3, FXType.FX_Explode_4, FXType.FX_Explode_5, FXType.FX_Explode_6,
            FXType.FX_Score_Green, FXType.FX_Score_Yellow, FXType.FX_Score_Purple, FXType.FX_Score_Orange,
        ]),
        (5,
        [
            FXType.FX_Collect_Blue, FXType.FX_Collect_Explode_Blue, FXType.FX_Collect_Red, FXType.FX_Collect_Explode_Red,
            FXType.FX_Explode_Color1, FXType.FX_Explode_Color2, FXType.FX_Explode_Color3, FXType.FX_Explode_Color4,
            FXType.FX_Explode_Color5, FXType.FX_Explode_Color6,
        ]),
        (1, [FXType.FX_Extramove_Blue, FXType.FX_Extramove_Red]),
    ];

    private Match3Controller? _match3Controller;
    private LevelPresenter? _levelPresenter;
    private FXDatas? _fxConfig;
    private BattleResourceLoader _battleResourceLoader = null!;
    private bool _isEnergyAvailable = true;
    private LuaObjectBehaviour? _luaPresenter;

    /// <summary>Whether destroyed pieces may send energy to a side.</summary>
    public bool IsEnergyAvailable
    {
        get => _isEnergyAvailable;
        set
        {
            _isEnergyAvailable = value;
            NetService.Instance.IsEnergyAvailable = value;
        }
    }

    public LuaObjectBehaviour? LuaPresenter
    {
        get
        {
            if (!_luaPresenter.Alive())
                _luaPresenter = GetComponent<LuaObjectBehaviour>();
            return _luaPresenter;
        }
    }

    private UIBattlePresenter? Hud => _match3Controller?.UIBattlePresenter.OrNone();

    public override void Init()
    {
        _match3Controller = Match3Controller.Instance;
        _levelPresenter = _match3Controller?.LevelPresenter;
        _fxConfig = _match3Controller?.FXConfig;
        _battleResourceLoader = BattleResourceLoader.Instance;
        Unsubscribe();
        SignalBus.OnPreExplodeItem += ShowPreExplode;
        SignalBus.OnExplodeCell += ShowScoreOnly;
        SignalBus.OnExplodeItem += ShowScore;
        SignalBus.OnExplodeItem += ShowExplode;
        SignalBus.OnExplodeCover += ShowScore;
        SignalBus.OnMatchSpecial += ShowExtraStep;
        SignalBus.OnExtramove += ShowExtramove;
        SignalBus.OnExplodeLightning += ShowLightning;
        SignalBus.OnMonster += ShowMonsterStars;
        SignalBus.OnTreasure += ShowTreatureEnergy;
        SignalBus.OnConchExplored += OnConchExplored;
        SignalBus.OnExplodeMushroom += ShowMushroom;
        SignalBus.OnExplodeRainbow += ShowRainbow;
        SignalBus.OnExplodeArrow += ShowArrow;
        SignalBus.OnModeRedDangerExplodeItem += ShowRedDangerEnergy;
        SignalBus.OnPreExplodeSkull += ShowSkullBack;
        SignalBus.OnArcadeSlashExplode += ShowArcadeSlashExplode;
        SignalBus.OnColorBoomExplode += ShowColorBombExplode;
        SignalBus.OnCrushDownExplode = ShowCrushDownExplode;
        SignalBus.OnExplodeDiamond += ShowDiamond;
        SignalBus.OnPreExplodeDogBone += OnPreExplodeDogBone;
        SignalBus.OnExplodeShield += OnExplodeShield;
        SignalBus.OnPreExplodeSonic += ShowSonic;
        SignalBus.OnPreExplodeCatPaw += ShowCatPaw;
        SignalBus.OnExplodeBatLightning += ShowBatLightning;
        // A script may already have set its own handler.
        SignalBus.OnExplodeButterfly ??= ShowExlodeButterfly;
        LuaPresenter?.CallAction("Init");
    }

    /// <summary>Fills the pool so that effects are ready for the first explosions of a battle.</summary>
    public void PreCreateFX()
    {
        var warm = new List<SceneObject?>();
        foreach (var (count, types) in Warmed)
            for (var i = 0; i < count; i++)
                foreach (var type in types)
                    warm.Add(Spawn(type, Vector3.Zero));
        foreach (var effect in warm)
            RemoveFX(effect);
    }

    /// <summary>For battles whose scripts show scores and explosions themselves.</summary>
    public void RemoveSoloReplaceAction()
    {
        SignalBus.OnExplodeCell -= ShowScoreOnly;
        SignalBus.OnExplodeItem -= ShowScore;
        SignalBus.OnExplodeItem -= ShowExplode;
        SignalBus.OnExplodeCover -= ShowScore;
    }

    public SceneObject? CreateFX(FXType fxType, Vector3 pos, float duration, string? soundName)
    {
        if (!string.IsNullOrEmpty(soundName))
            SignalBus.OnPlayAudio?.Invoke(soundName);
        return SpawnFor(fxType, pos, duration);
    }

    public void RemoveFX(SceneObject? obj)
    {
        if (obj.Alive())
            _battleResourceLoader.RemoveFX(obj);
    }

    protected override void OnDestroyed()
    {
        Unsubscribe();
        base.OnDestroyed();
    }

    private void Unsubscribe()
    {
        SignalBus.OnPreExplodeItem -= ShowPreExplode;
        RemoveSoloReplaceAction();
        SignalBus.OnMatchSpecial -= ShowExtraStep;
        SignalBus.OnExtramove -= ShowExtramove;
        SignalBus.OnExplodeLightning -= ShowLightning;
        SignalBus.OnMonster -= ShowMonsterStars;
        SignalBus.OnTreasure -= ShowTreatureEnergy;
        SignalBus.OnConchExplored -= OnConchExplored;
        SignalBus.OnExplodeMushroom -= ShowMushroom;
        SignalBus.OnExplodeRainbow -= ShowRainbow;
        SignalBus.OnExplodeArrow -= ShowArrow;
        SignalBus.OnModeRedDangerExplodeItem -= ShowRedDangerEnergy;
        SignalBus.OnPreExplodeSkull -= ShowSkullBack;
        SignalBus.OnArcadeSlashExplode -= ShowArcadeSlashExplode;
        SignalBus.OnColorBoomExplode -= ShowColorBombExplode;
        SignalBus.OnCrushDownExplode = null;
        SignalBus.OnExplodeDiamond -= ShowDiamond;
        SignalBus.OnPreExplodeDogBone -= OnPreExplodeDogBone;
        SignalBus.OnExplodeShield -= OnExplodeShield;
        SignalBus.OnPreExplodeSonic -= ShowSonic;
        SignalBus.OnPreExplodeCatPaw -= ShowCatPaw;
        SignalBus.OnExplodeBatLightning -= ShowBatLightning;
        SignalBus.OnExplodeButterfly -= ShowExlodeButterfly;
    }

    private SceneObject? Spawn(FXType type, Vector3 position, float turn = 0f) =>
        _battleResourceLoader.CreateFX(type, position, new Vector3(0f, 0f, turn), Transform);

    private SceneObject? SpawnFor(FXType type, Vector3 position, float seconds, float turn = 0f)
    {
        var effect = Spawn(type, position, turn);
        if (effect != null)
            Later(seconds, () => RemoveFX(effect));
        return effect;
    }

    private void Later(float seconds, Action action) => _tansyTools.DOLateExec(seconds, action);
}
