namespace Vellaro.Match3.Tools;

/// <summary>One rule of the battle's mode. It affects the board only through signals. A rule without native code has a script named
/// after it.</summary>
public class BaseModeElement(string? childClassName = null)
{
    private LuaTable? _luaTable;

    public ModeData ModeData = null!;
    public LevelPresenter LevelPresenter = null!;
    public GridPresenter GridPresenter = null!;
    public CellPresenter CellPresenter = null!;
    public ItemPresenter ItemPresenter = null!;
    public ModeType ModeType;
    public string? ChildClassName = string.IsNullOrEmpty(childClassName) ? null : "Mode" + childClassName;

    public LuaTable? ModeTable => _luaTable ??= string.IsNullOrEmpty(ChildClassName)
        ? null
        : ScriptModules.Ask($"Game/Battle/Modes/{ChildClassName}", module => module.CallStaticFunc<LuaTable>("new"));

    public virtual void Init(ModeData modeData)
    {
        var battle = Match3Controller.Instance!;
        (ModeData, ModeType) = (modeData, modeData.ModeType);
        LevelPresenter = battle.LevelPresenter;
        GridPresenter = LevelPresenter.GridPresenter;
        CellPresenter = LevelPresenter.CellPresenter;
        ItemPresenter = LevelPresenter.ItemPresenter;
        if (ModeTable is not { } table)
            return;
        table.Set("Match3Controller", battle);
        table.Set("LevelPresenter", LevelPresenter);
        table.Set("GridPresenter", GridPresenter);
        table.Set("CellPresenter", CellPresenter);
        table.Set("ItemPresenter", ItemPresenter);
        table.CallAction("Init", modeData);
    }

    public virtual void Release()
    {
        _luaTable?.CallAction("Release");
        _luaTable?.Dispose();
        _luaTable = null;
    }
}
