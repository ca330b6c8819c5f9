using System.Runtime.CompilerServices;

namespace Vellaro.Match3.LuaDatas;

/// A typed view of a table that the scripts hold. Nothing is copied: each property reads and writes the key of its own
/// name at that moment. Numbers, flags and enumerations must be there; texts, records and lists may be absent.
public abstract class LuaRecord(int reference, LuaEnv env) : LuaTable(reference, env)
{
    protected T Read<T>([CallerMemberName] string key = "") => Get<T>(key);
    protected void Write<T>(T value, [CallerMemberName] string key = "") => Set(key, value);
}
