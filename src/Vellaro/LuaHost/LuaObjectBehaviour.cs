namespace ZEPHEngine.Lua;

/// <summary>The binder for views: also passes its script more parameters, single or in groups. A parameter that names another view
/// arrives as that view's script instance.</summary>
public class LuaObjectBehaviour : LuaBinderBehaviour
{
    [Field] protected List<LuaParam> registParams = [];
    [Field] protected List<LuaParamGroup> registParamGroups = [];
    private readonly Lock sys_lock = new();

    public List<LuaParam> GetRegistParams() => registParams;
    protected override List<LuaParam> Params => registParams;

    public override void OnInitFinished()
    {
        base.OnInitFinished();
        if (Table is not { } table)
        {
            Log.Error($"LuaObjectBehaviour::{Name}->the Table is null");
            return;
        }
        lock (sys_lock)
        {
            foreach (var param in registParams)
                if (!string.IsNullOrEmpty(param?.name))
                    Regist(table, param.name, param);
            foreach (var group in registParamGroups)
            {
                if (string.IsNullOrEmpty(group?.name))
                {
                    Log.Error($"LuaObjectBehaviour::{Name}->the group or the name of group is null");
                    continue;
                }
                using var list = table.Env.NewTable();
                table.Set(group.name, list);
                for (var i = 0; i < group.paramList.Count; i++)
                    Regist(list, i + 1, group.paramList[i]);
            }
        }
    }

    /// <summary>An empty value leaves the key as it is.</summary>
    private static void Regist<TKey>(LuaTable table, TKey key, LuaParam? param)
    {
        if (ValueOf(param) is { } value)
            table.Set(key, value);
    }

    private static object? ValueOf(LuaParam? param)
    {
        var value = param?.GetValue();
        if (param?.paramType != LuaParamType.UObject || value is not LuaBinderBehaviour binder || value.GetType() == typeof(LuaBinderBehaviour))
            return value;
        binder.InitBinder();
        return binder.Table;
    }
}
