using System.Runtime.CompilerServices;

namespace Vellaro.Match3.LuaDatas;

/// <summary>A typed view of a table that the scripts hold. Nothing is copied: each property reads and writes the key of the same
/// name directly. Numbers, flags and enumerations are required; texts, records and lists are optional.</summary>
public abstract class LuaRecord(int reference, LuaEnv env) : LuaTable(reference, env)
{
    protected T Read<T>([CallerMemberName] string key = "") => Get<T>(key);
    protected void Write<T>(T value, [CallerMemberName] string key = "") => Set(key, value);
}
