/*
 * Keeps the Lua functions that clear, search and change list tables, so that they aren't looked up
 * at each use. Of makes one instance per machine on first use: the constructor requires the script
 * module and also takes insert and remove from Lua's own table library. A missing function makes
 * that first use throw.
 */
using System.Runtime.CompilerServices;

namespace Orrin.Lua;

/// <summary>The script functions behind the operations of `LuaList`, fetched once per machine.</summary>
internal sealed class LuaTableUtility
{
    private const string Module = "ZEPHLua/Utility/TableUtility";
    /// <summary>
    /// An entry doesn't keep its machine alive, even if the functions in it refer back to the
    /// machine.
    /// </summary>
    private static readonly ConditionalWeakTable<LuaEnv, LuaTableUtility> All = [];

    private readonly LuaFunction _clear, _contains, _indexOf, _remove, _insert, _removeAt;

    private LuaTableUtility(LuaEnv env)
    {
        using var module = env.Global.CallStaticFunc<string, LuaTable>("require", Module)
            ?? throw new LuaException($"{Module} gives no table");
        using var table = env.Global.Get<LuaTable>("table");
        _clear = Function(module, "Clear");
        _contains = Function(module, "ContainsValue");
        _indexOf = Function(module, "IndexOf");
        _remove = Function(module, "RemoveValue");
        _insert = Function(table, "insert");
        _removeAt = Function(table, "remove");
    }

    public static LuaTableUtility Of(LuaEnv env) => All.GetValue(env, static e => new LuaTableUtility(e));

    public void Clear(LuaTable t) => _clear.Act(t);
    public bool Contains<T>(LuaTable t, T item) => _contains.Get<LuaTable, T, bool>(t, item);
    public int IndexOf<T>(LuaTable t, T item) => _indexOf.Get<LuaTable, T, int>(t, item);
    public bool Remove<T>(LuaTable t, T item) => _remove.Get<LuaTable, T, bool>(t, item);
    /// <summary>
    /// The position goes to Lua's table.insert unchanged, so it counts from 1: at 1 the item lands
    /// in front.
    /// </summary>
    public void Insert<T>(LuaTable t, int at, T item) => _insert.Act(t, at, item);
    public void RemoveAt(LuaTable t, int at) => _removeAt.Act(t, at);

    private static LuaFunction Function(LuaTable module, string name) =>
        module.Get<LuaFunction>(name) ?? throw new LuaException($"{Module} lacks the function {name}");
}
