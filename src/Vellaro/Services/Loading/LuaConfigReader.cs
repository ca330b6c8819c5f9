using System.Reflection;

namespace Vellaro.Match3.Datas;

/// <summary>Copies the designers' tables out of the scripts once, so that native code never has to query them again. Each column is
/// copied into the field of the same name.</summary>
public static class LuaConfigReader
{
    private static LuaTable? sm_ConfigMgr;

    public static void BeginReadConfig()
    {
        using var module = Lua.RequireAndGetLocalTable("ZEPHLua/Managers/ConfigManager");
        sm_ConfigMgr = module?.CallStaticFunc<LuaTable>("GetInstance")
            ?? throw new InvalidOperationException("The scripts have no configuration manager.");
    }

    public static void EndReadConfig()
    {
        sm_ConfigMgr?.Dispose();
        sm_ConfigMgr = null;
    }

    public static ConstantConfig ReadConstantConfig(string configPath)
    {
        using var module = Lua.RequireAndGetLocalTable("Game/Config/CustomData/constant_config")
            ?? throw new InvalidOperationException("The scripts have no constants.");
        return Row<ConstantConfig>(module, configPath);
    }

    public static List<CardConfig> ReadCardConfigList(string configPath) => ReadList<CardConfig>(configPath);
    public static List<ExpressionConfig> ReadExpressionConfigList(string configPath) => ReadList<ExpressionConfig>(configPath);
    public static List<IdConfig> ReadIdConfigList(string configPath) => ReadList<IdConfig>(configPath);
    public static List<PriceConfig> ReadPriceConfigList(string configPath) => ReadList<PriceConfig>(configPath);
    public static List<PropConfig> ReadPropConfigList(string configPath) => ReadList<PropConfig>(configPath);
    public static List<SkinConfig> ReadSkinConfigList(string configPath) => ReadList<SkinConfig>(configPath);
    public static List<SpinConfig> ReadSpinConfigList(string configPath) => ReadList<SpinConfig>(configPath);
    public static List<StickerConfig> ReadStickerConfigList(string configPath) => ReadList<StickerConfig>(configPath);
    public static List<StickersAwardConfig> ReadStickersAwardConfigList(string configPath) => ReadList<StickersAwardConfig>(configPath);
    public static List<PopWindowConfig> ReadPopWindowConfigList(string configPath) => ReadList<PopWindowConfig>(configPath);
    public static List<AvataConfig> ReadAvataConfigList(string configPath) => ReadList<AvataConfig>(configPath);
    public static List<PapaLadderConfig> ReadPapaLadderConfigList(string configPath) => ReadList<PapaLadderConfig>(configPath);

    private static LuaEnvManager Lua =>
        LuaEnvManager.GetInstance() ?? throw new InvalidOperationException("Configuration is read while the scripts run.");

    private static List<T> ReadList<T>(string name) where T : new()
    {
        using var table = sm_ConfigMgr!.CallFunc<string, LuaTable>("GetConfig", name)
            ?? throw new InvalidOperationException($"The scripts have no table {name}.");
        var rows = new List<T>();
        foreach (var key in table.CallFunc<List<int>>("GetKeys")!)
        {
            using var row = table.Get<int, LuaTable>(key);
            rows.Add(Row<T>(row, $"{name}, row {key}"));
        }
        return rows;
    }

    private static T Row<T>(LuaTable row, string place) where T : new()
    {
        var record = new T();
        foreach (var column in Columns<T>.All)
            try
            {
                column.SetValue(record, column.PropertyType == typeof(int) ? row.Get<int>(column.Name)
                    : column.PropertyType == typeof(float) ? row.Get<float>(column.Name)
                    : row.Get<string?>(column.Name));
            }
            catch (Exception e)
            {
                throw new FormatException($"{place}: {column.Name} does not read ({e.Message})");
            }
        return record;
    }

    private static class Columns<T>
    {
        public static readonly PropertyInfo[] All = [.. typeof(T).GetProperties().Where(p => p.GetSetMethod(true) != null)];
    }
}
