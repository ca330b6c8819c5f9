using Vellaro.Match3;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Managers;
using Vellaro.Match3.Presenters;
using Vellaro.Match3.Services;
using Vellaro.Match3.StateMachine;
using Vellaro.Match3.Utilities;
using ZEPHEngine.Lua;

namespace Vellaro.TestKit;

/// <summary>What defines a battle besides its pieces.</summary>
internal sealed record BoardRules(UnusualData? Element = null, List<ModeData>? Modes = null, short Colours = 5, short Moves = 2);

/// <summary>A real battle run by the same presenters and state scripts as on screen, with plain objects for pieces and no
/// graphics.</summary>
internal sealed class HeadlessBattle : IDisposable
{
    public const string Leader = "one";
    public const string Follower = "two";

    private static readonly string[] Pieces = ["Item", "ItemBomb", "ItemHRocket", "ItemVRocket", "ItemLightning", "ItemCross"];

    /// <summary>Inactive, so that the templates on it do nothing while their copies do.</summary>
    private static readonly SceneObject Shelf = MakeShelf();
    private static LuaEnvManager? _scripts;
    private readonly SceneObject _scene;

    /// <summary>`leads` tells which of the two devices this is; the battle is the same on both.</summary>
    public HeadlessBattle(uint seed, bool leads, PlayType playType = PlayType.NetPlayer, short rounds = 1000, string? level = null,
        BoardRules? rules = null)
    {
        Prepare();
        var net = NetService.Instance;
        net.Reset();
        net.PlayType = playType;
        BattleInfo.InitInfo = new WInitBattleInfoResult
        {
            random = seed, rounds = rounds, step = rules?.Moves ?? 2, colorNum = rules?.Colours ?? 5, leader = Leader, robotLevel = 20, roomRule = null,
        };
        BattleInfo.UserInfo = new PlayerData { UserId = leads ? Leader : Follower };
        BattleInfo.OpInfo = new PlayerData { UserId = leads ? Follower : Leader };
        (BattleInfo.UserSavedInfo, BattleInfo.OpSavedInfo) = (new PlayerSavedData(), new PlayerSavedData());
        net.InitGenInfo();
        (net.UnusualData, net.ModeDatas) = (rules?.Element, rules?.Modes);
        RandomTool.SetSeed(seed);
        if (level != null)
            BattleResourceLoader.Instance.BattleLevels = [.. Levels.Value.Where(l => l.Name == level)];
        else
            BattleResourceLoader.Instance.BattleLevels = Levels.Value;
        BattleResourceLoader.Instance.CurBattleLevel = BattleResourceLoader.Instance.BattleLevels[0];
        (_scene, Controller) = Build();
    }

    public Match3Controller Controller { get; }
    public LevelPresenter Level => Controller.LevelPresenter;
    public string State => Controller.FsmOwner.CurStateName;

    public static Lazy<BattleLevel[]> Levels { get; } = new(() =>
        [.. Directory.GetFiles(Path.Combine(Repository.Root, "content", "Levels"), "*.json").Order(StringComparer.Ordinal)
            .Select(f => LevelCheck.Read(File.ReadAllText(f), f) ?? throw new FormatException($"{f} cannot be played"))]);

    /// <summary>False when the state is not reached within this many seconds of game time.</summary>
    public bool RunTo(string state, double seconds = 60) => GameLoop.StepUntil(() => State == state, seconds);

    /// <summary>Puts plain pieces of these colours onto the board, by column and row; 0 leaves the cell empty.</summary>
    public void Lay(int[,] colours)
    {
        foreach (var cell in Level.GridPresenter.ExistingCells)
        {
            var colour = colours[cell.X, cell.Y];
            cell.MatchItem = colour == 0 ? null : cell.MatchItem ?? new ItemView { Cell = cell };
            if (cell.MatchItem is { } piece)
                (piece.ItemType, piece.ColorType, piece.Cover) = (ItemType.NormalColor, (ColorType)colour, null);
        }
    }

    public void Dispose()
    {
        (BattleRecord.Source, BattleInfo.EndInfo) = (null, null);
        EngineObject.DestroyNow(_scene);
        SpawnPool.DestroyAll();
        Tween.KillAll();
    }

    /// <summary>Other battles in this process may have replaced or released what an earlier one prepared.</summary>
    private static void Prepare()
    {
        Preferences.SetInt("TutorialLevel", 5);
        ConfigStateManager.Instance.BattleType = BattleType.NormalMode;
        var scripts = LuaEnvManager.CreateInstance();
        if (scripts != _scripts)
            Repository.AddScripts(scripts.Env!);
        _scripts = scripts;
        // Login data from a closed Lua environment can no longer be read.
        if (HttpService.Instance.LoginResult is { Env.IsValid: false })
            HttpService.Instance.LoginResult = null;

        var loader = BattleResourceLoader.Instance;
        if (loader.CellPrefab.Alive())
            return;
        loader.CellPrefab = Template("Cell", "Tile");
        loader.CellPrefab.AddComponent<BoxCollider>();
        loader.CellPrefab.Layer = Layers.Get("Cell");
        loader.CellImages = [null!, null!];
        foreach (var piece in Pieces)
            for (var colour = 1; colour <= 6; colour++)
                loader.ItemPrefabDict[piece + colour] = Template(piece + colour, "ItemSprite");
    }

    private static SceneObject MakeShelf()
    {
        var shelf = new SceneObject("templates", active: false);
        shelf.KeepAcrossScenes();
        return shelf;
    }

    private static SceneObject Template(string name, string picture)
    {
        var template = new SceneObject(name, Shelf.Transform);
        new SceneObject(picture, template.Transform).AddComponent<SpriteRenderer>();
        return template;
    }

    private static (SceneObject, Match3Controller) Build()
    {
        var scene = new SceneObject("battle", active: false);
        T Add<T>(string name, Transform? parent = null) where T : Component => new SceneObject(name, parent ?? scene.Transform).AddComponent<T>();
        var level = Add<LevelPresenter>("level");
        new SceneObject("GridPresenter", level.Transform);
        level.CellPresenter = Add<CellPresenter>("cells", level.Transform);
        level.ItemPresenter = Add<ItemPresenter>("pieces", level.Transform);
        level.DropManager = Add<DropManager>("drops", level.Transform);
        var states = Add<StateMachineOwner>("states");
        states.GraphText = new TextAsset("States", File.ReadAllBytes(Path.Combine(Repository.Root, "content", "Match3", "States.json")));
        var controller = scene.AddComponent<Match3Controller>();
        (controller.LevelPresenter, controller.FsmOwner) = (level, states);
        scene.SetActive(true);
        return (scene, controller);
    }
}
