namespace Orrin.Lua;

/// An error in a script, prefixed with file and line if the script raised it.
public sealed class LuaException(string message, string scriptTrace = "", Exception? inner = null) : Exception(message, inner)
{
    /// The call stack of the script.
    public string ScriptTrace { get; } = scriptTrace;

    public override string ToString() => ScriptTrace.Length == 0 ? base.ToString() : $"{Message}\n{ScriptTrace}\n{base.ToString()}";
}
